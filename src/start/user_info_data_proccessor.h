#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "net/kept_reply.h"

/// Turns a login into a loaded game: the game data, the shop's items, the team settings and the
/// regions, one after the other.
class UserInfoDataProccessor : public Manager<UserInfoDataProccessor> {
 public:
  /// What is being loaded, in the order AUTHENTICATING, game data, items, team, world. The last one
  /// stays when all is there.
  enum class status {
    AUTHENTICATING,
    LOADING_GG_Data,
    LOADING_ITEMS,
    LOADING_WORLDDATA,
    LOADING_TEAMCONFIG,
  };

  /// Takes over who has logged in.
  static void InitialiseUserData(const Json& data);
  void InitiateDataLoading(const Json& engagementVariables, const std::string& language);

  status loadingState() const { return loadingState_; }
  const Json& generalGameDataLoaded() const { return generalGameData_; }
  Event<> OnGameDataLoadComplete;

 private:
  /// Hands every part of the game data to its owner, then goes on with the items.
  void OnGeneralGameDataLoaded(Json data);
  void LoadItems();
  void ItemDataLoaded();
  void OnTeamConfigLoaded(int callId);
  void LoadRegionMap();
  void OnRegionMapLoaded(Json data);

  status loadingState_ = status::AUTHENTICATING;
  Json generalGameData_;
  KeptReply regions_{"regionList"};
};
