#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Logs the player in to Facebook and, if wanted, with that account to the backend.
class UserFacebookAuthentication : public Manager<UserFacebookAuthentication> {
 public:
  Event<> OnComplete;                  // raised when the backend's login has succeeded
  Event<> OnFbLoggedInComplete;        // raised when Facebook's login has succeeded
  Event<std::string> OnFacebookError;  // passes the reason

  void Authenticate(bool bindAccount, bool loaderVisible);
  void JustInit();  // logs in to Facebook only

 private:
  void StartLogin();
  void onInitFB();
  void OnFBLogin();
  void OnFBLoginError(std::string error);
  void RemoveLoginHandlers();
  void LogInToBackend(const Json& friends);
  void OnUserLoggedIn(Json reply);

  bool bindAccount_ = false;
  bool authenticating_ = false;  // whether the backend's login follows
};
