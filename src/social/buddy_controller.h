#pragma once

#include "engine/scene/manager.h"

/// The player's friends. For now only their number is told.
class BuddyController : public Manager<BuddyController> {
 public:
  Event<int> OnUpdateFriendMenuCounter;

  bool isFriend(int64_t /*userId*/) const { return false; }
  void UpdateFriendsMenuCounter(int amount) { OnUpdateFriendMenuCounter(amount); }
};
