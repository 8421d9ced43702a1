#pragma once

#include <string>

#include "engine/scene/manager.h"

/// The login with Facebook. It cannot be had yet, and says so to who asks.
class UserFacebookAuthentication : public Manager<UserFacebookAuthentication> {
 public:
  Event<> OnComplete;
  Event<std::string> OnFacebookError;  // why

  void Authenticate(bool bindAccount, bool loaderVisible);
};
