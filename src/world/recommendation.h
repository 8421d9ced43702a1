#pragma once

#include <cstdint>
#include <limits>

#include "world/region.h"

/// The search for the area that suits the player best: the open one whose lowest buy-in is closest
/// below the player's chips. The first one wins a tie.
struct Recommendation {
  Ref<Area> area;  // the best one so far, or null

  /// Compares an area with the best one so far. Also opens its sign if the player's level is high
  /// enough.
  void Consider(Area& candidate);

 private:
  int64_t distance = std::numeric_limits<int64_t>::max();
};
