#pragma once

#include "net/base_service.h"

/// The backend's calls for leaderboards.
class LeaderboardService : public BaseService {
 public:
  LeaderboardService();

  Event<int, Json> OnLeaderboardDataReceived;

  int GetLeaderboardData();
};
