#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The client's front to the social zone, to which it doesn't connect yet.
class SocialLayerController : public Manager<SocialLayerController> {
 public:
  bool openTeamPopupOnConnect = false;  // the player came for his team

  void UpdateSocialServerStatus(int /*cmdId*/, const Json& /*data*/) {}
  void ConnectToSocialLayerServer() {}
  void UpdatePlayerChipsChanged() {}
  /// The player sits at a table, or has left it. Each has its word.
  void UpdatePokerStatus(const std::string& /*gameId*/, int64_t /*saloonId*/, int /*privacyLevel*/,
                         bool /*isSeatAvailable*/, const std::string& /*action*/) {}
  static constexpr const char *PLAYER_LEFT = "player_left_poker",
                              *PLAYER_UPDATE_ROOM = "player_update_room_info";
  void UpdateChallengeContribution() {}
  void acceptTeamInvite(int64_t /*notificationId*/) {}
  Event<bool, int64_t> OnAcceptTeamInviteResponse;  // and the id of the notification
};
