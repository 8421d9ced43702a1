#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The logins that the player has connected. None can be connected yet.
class ConnectProviderController : public Manager<ConnectProviderController> {
 public:
  void InitPrelaunchActions() {}
  void InitConnectProviders(const Json& /*providers*/) {}
  bool IsProviderProviderConnected(const std::string& /*provider*/) const { return false; }
};
