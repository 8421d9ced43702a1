#pragma once

#include "engine/scene/manager.h"

/// The leaderboards, which are not shown yet.
class LeaderboardController : public Manager<LeaderboardController> {
 public:
  bool ResetTimerNow = false;  // ask anew, whatever the time
};
