#pragma once

#include "net/base_service.h"

/// The leaderboards of the areas.
class LeaderboardService : public BaseService {
 public:
  LeaderboardService();

  Event<int, Json> OnLeaderboardDataReceived;

  int GetLeaderboardData();
};
