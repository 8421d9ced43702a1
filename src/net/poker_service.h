#pragma once

#include "net/base_service.h"

/// Seats at poker tables.
class PokerService : public BaseService {
 public:
  PokerService();

  Event<Json, int> OnPlayGame;  // the reply first, then its cmdId
  Event<Json> OnPlayGameNow;
  Event<Json> OnSaloonMaintenance;

  /// Anywhere in the saloon but at the game to ignore.
  int PlayGame(int64_t locationId, int64_t buyin, int privacyLevel, const std::string& ignoreGame);
  int JoinGame(const std::string& gameId, int64_t buyin);
  int PlayNow(int64_t chips, int level, int privacyLevel);
};
