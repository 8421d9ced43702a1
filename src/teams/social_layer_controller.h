#pragma once

#include "engine/json.h"
#include "engine/manager.h"

/// The client's front to the social zone, to which it doesn't connect yet.
class SocialLayerController : public Manager<SocialLayerController> {
 public:
  void UpdateSocialServerStatus(int /*cmdId*/, const Json& /*data*/) {}
  void ConnectToSocialLayerServer() {}
  void UpdatePlayerChipsChanged() {}
};
