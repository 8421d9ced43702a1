#pragma once

#include <cstdint>
#include <limits>

#include "world/region.h"

/// Finds the area that suits the player best: the open one whose smallest buy-in lies closest below
/// his chips. Of equal ones the first.
struct Recommendation {
  Ref<Area> area;  // none so far

  /// Also opens its sign when the player's level does.
  void Consider(Area& candidate);

 private:
  int64_t distance = std::numeric_limits<int64_t>::max();
};
