#pragma once

#include "engine/scene/manager.h"

/// Profiles and the friends that are made there. There are none yet.
class ProfileController : public Manager<ProfileController> {
 public:
  bool CheckFriendToAdd(int64_t /*userId*/) const { return false; }
  void SendFriendRequest(int64_t /*userId*/) {}
};
