#pragma once

#include "net/base_service.h"

/// The backend's calls for blackjack tables.
class BlackjackService : public BaseService {
 public:
  BlackjackService();

  Event<Json, int> OnPlayGame;  // the reply and its cmdId

  int PlayGame(int64_t locationId, const std::string& gameId);
};
