#pragma once

#include <cstdint>

/// What the server says of a saloon that is closed for everybody.
struct LocationState {
  enum class StateTypes { COMING_SOON, MAINTENANCE };

  int64_t locationId;  // a saloon id
  StateTypes state;
};
