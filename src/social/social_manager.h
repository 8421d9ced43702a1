#pragma once

#include <string>
#include <vector>

#include "engine/base/reply.h"
#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "progress/games_roles.h"

/// What the game asks of Facebook about friends, and tells the device's games service.
class SocialManager : public Manager<SocialManager> {
 public:
  /// Calls back with Facebook's answer, or with none.
  void GetFBFriendsListStandalone(Reply<Json> onComplete);

  void OpenFriendsSelector(const std::string& /*message*/) {}
  void SendInviteToFriends(std::vector<std::string> /*ids*/, const std::string& /*message*/) {}
  void AskFriendstoPlay(std::vector<std::string> /*ids*/) {}

  void UnlockAchievement(GamesAchievement role);
  void IncrementAchievement(GamesAchievement role, int steps);
};
