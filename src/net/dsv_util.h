#pragma once

#include "engine/base/parse.h"

struct DsvUtil {
  /// Truncates toward zero.
  static int64_t RoundToLong(double number) { return Saturated<int64_t>(number); }
};
