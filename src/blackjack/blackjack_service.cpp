#include "blackjack/blackjack_service.h"

BlackjackService::BlackjackService() { On("PlayBlackjackGame", OnPlayGame); }

int BlackjackService::PlayGame(int64_t locationId, const std::string& gameId) {
  return Call("v1.0/blackjack/play-game.json", {{"locationId", locationId}, {"id", gameId}},
              {.retries = 2});
}
