#include "progress/leaderboard_service.h"

#include "net/user_game_info.h"

LeaderboardService::LeaderboardService() { On("getLeaderboards", OnLeaderboardDataReceived); }

int LeaderboardService::GetLeaderboardData() {
  const UserGameInfo& player = UserGameInfo::Instance();
  return Call("v1.0/leaderboard/get-leaderboards.json",
              {{"token", player.token}, {"userId", player.userId}});
}
