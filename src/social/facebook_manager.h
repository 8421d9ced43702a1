#pragma once

#include "engine/manager.h"

/// Facebook's client, which is not started yet.
class FacebookManager : public Manager<FacebookManager> {
 public:
  void CallFBInit() {}
};
