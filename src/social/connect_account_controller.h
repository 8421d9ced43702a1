#pragma once

#include <string>

#include "engine/scene/manager.h"

/// The accounts that a player connects. There are none yet, and so no login by e-mail.
class ConnectAccountController : public Manager<ConnectAccountController> {
 public:
  Event<std::string> OnLoginComplete;  // address and password, joined by ":"
  Event<> OnCorvaneLoginFailed;

  void OpenEmailLogin() {}
  void OpenEmailConnect() {}
  void SaveLastLogin() {}
  void ConnectFacebook(const std::string& /*place*/) {}
};
