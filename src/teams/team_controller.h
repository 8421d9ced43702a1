#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The player's team. For now it only knows which one that is.
class TeamController : public Manager<TeamController> {
 public:
  Event<int> OnTeamGetConfig;  // the id of the call that it answers

  int64_t MyTeamId = -1;
  int64_t MyAvatarImageId = -1;
  std::string MyAvatarImageUrl;

  /// Asks for the team settings.
  void Init();

 private:
  void OnConfig(int callId, Json) { OnTeamGetConfig(callId); }
};
