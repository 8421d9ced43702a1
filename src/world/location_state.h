#pragma once

#include <cstdint>

/// The server's notice that a saloon is closed for all players.
struct LocationState {
  enum class StateTypes { COMING_SOON, MAINTENANCE };

  int64_t locationId;  // the saloon's id
  StateTypes state;
};
