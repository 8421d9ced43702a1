#pragma once

#include "engine/scene/manager.h"

/// Facebook's client, which is not started yet.
class FacebookManager : public Manager<FacebookManager> {
 public:
  void CallFBInit() {}
  void CallFBLogout();                 // forgets the last login and starts the game again
  void TrackPurchase(double dollars);  // tells Facebook, if it is there
};
