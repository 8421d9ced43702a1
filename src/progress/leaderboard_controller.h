#pragma once

#include "engine/manager.h"

/// The leaderboards, which are not shown yet.
class LeaderboardController : public Manager<LeaderboardController> {
 public:
  bool ResetTimerNow = false;  // ask anew, whatever the time
};
