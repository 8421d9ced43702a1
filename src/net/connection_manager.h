#pragma once

#include <string>

#include "engine/scene/manager.h"

class LoadingOverlayComponent;

/// The owner of the full-screen loading overlay. It also knows the age of the login token.
class ConnectionManager : public Manager<ConnectionManager> {
 public:
  bool tokenIsSet = false;  // true after the login

  void Init();  // creates the overlay

  void StopLoadingTimeout();
  void ResumeLoadingTimeout();
  void EnableRestartScreen(const std::string& message);
  void EnableConnectionProblemPopup(const std::string& message);
  void DisableConnectionProblemPopup();

  void ResetTokenExpiringTime();      // called when the token was refreshed
  double GetTokenExpireTime() const;  // seconds since the last refresh; 0 without a token

 private:
  Ref<LoadingOverlayComponent> loc_;
  double tokenExpireTime_ = 0;  // TimeManager::Running() at the last refresh
};
