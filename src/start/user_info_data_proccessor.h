#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "net/kept_reply.h"

/// Loads everything that the game needs after a login: the game data, the shop's items, the team
/// settings and the regions, one after the other.
class UserInfoDataProccessor : public Manager<UserInfoDataProccessor> {
 public:
  void InitiateDataLoading(const Json& engagementVariables, const std::string& language);

  Event<> OnGameDataLoadComplete;

 private:
  /// Passes each part of the game data to its owner, then loads the items.
  void OnGeneralGameDataLoaded(Json data);
  void LoadItems();
  void ItemDataLoaded();
  void OnTeamConfigLoaded(int callId);
  void LoadRegionMap();
  void OnRegionMapLoaded(Json data);

  Json generalGameData_;
  KeptReply regions_{"regionList"};
};
