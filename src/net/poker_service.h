#pragma once

#include "net/base_service.h"

/// Backend calls for seats at poker tables.
class PokerService : public BaseService {
 public:
  PokerService();

  Event<Json, int> OnPlayGame;  // reply, cmdId
  Event<Json> OnPlayGameNow;
  Event<Json> OnSaloonMaintenance;

  /// Requests a seat anywhere in the saloon except in the game to ignore.
  int PlayGame(int64_t locationId, int64_t buyin, int privacyLevel, const std::string& ignoreGame);
  int JoinGame(const std::string& gameId, int64_t buyin);
  int PlayNow(int64_t chips, int level, int privacyLevel);
};
