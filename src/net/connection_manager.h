#pragma once

#include <string>

#include "engine/scene/manager.h"

class LoadingOverlayComponent;

/// Owns the full-screen loading overlay and knows how fresh the login token is.
class ConnectionManager : public Manager<ConnectionManager> {
 public:
  bool tokenIsSet = false;  // since the login

  void Init();  // makes the overlay

  void StopLoadingTimeout();
  void ResumeLoadingTimeout();
  void EnableRestartScreen(const std::string& message);
  void EnableConnectionProblemPopup(const std::string& message);
  void DisableConnectionProblemPopup();

  void ResetTokenExpiringTime();      // the token was refreshed just now
  double GetTokenExpireTime() const;  // seconds since its last refresh, 0 without a token

 private:
  Ref<LoadingOverlayComponent> loc_;
  double tokenExpireTime_ = 0;  // TimeManager::Running() at the last refresh
};
