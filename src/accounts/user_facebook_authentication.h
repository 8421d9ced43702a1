#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Logs the player in to Facebook and, if wanted, with that account to the backend.
class UserFacebookAuthentication : public Manager<UserFacebookAuthentication> {
 public:
  Event<> OnComplete;                  // the backend has let him in
  Event<> OnFbLoggedInComplete;        // Facebook has
  Event<std::string> OnFacebookError;  // why it hasn't

  void Authenticate(bool bindAccount, bool loaderVisible);
  void JustInit();  // Facebook only

 private:
  void Begin();
  void onInitFB();
  void OnFBLogin();
  void OnFBLoginError(std::string error);
  void RemoveLoginHandlers();
  void LogInToBackend(const Json& friends);
  void OnUserLoggedIn(Json reply);

  bool bindAccount_ = false;
  bool authenticating_ = false;  // the backend's login is to follow
};
