#include "net/poker_service.h"

PokerService::PokerService() {
  On("PlayPokerGame", OnPlayGame);
  On("PlayNow", OnPlayGameNow);
  On("OnSaloonMaintenance", OnSaloonMaintenance);
}

int PokerService::PlayGame(int64_t locationId, int64_t buyin, int privacyLevel,
                           const std::string& ignoreGame) {
  return Call("v1.0/poker/play-game.json",
              {{"locationId", locationId},
               {"buyin", buyin},
               {"privacyLevel", privacyLevel},
               {"ignoreGame", ignoreGame}},
              {.retries = 2});
}
int PokerService::JoinGame(const std::string& gameId, int64_t buyin) {
  return Call("v1.0/poker/play-game.json", {{"id", gameId}, {"buyin", buyin}}, {.retries = 2});
}
int PokerService::PlayNow(int64_t chips, int level, int privacyLevel) {
  return Call("v1.0/poker/play-now.json",
              {{"chips", chips}, {"level", level}, {"privacyLevel", privacyLevel}});
}
