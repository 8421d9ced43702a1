#pragma once

#include "net/base_service.h"

/// Seats at the blackjack table.
class BlackjackService : public BaseService {
 public:
  BlackjackService();

  Event<Json, int> OnPlayGame;  // the reply first, then its cmdId

  int PlayGame(int64_t locationId, const std::string& gameId);
};
