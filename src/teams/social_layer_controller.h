#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The client's front to the social zone, to which it doesn't connect yet.
class SocialLayerController : public Manager<SocialLayerController> {
 public:
  bool openTeamPopupOnConnect = false;  // the player came for his team

  void UpdateSocialServerStatus(int /*cmdId*/, const Json& /*data*/) {}
  void ConnectToSocialLayerServer() {}
  void UpdatePlayerChipsChanged() {}
};
