#pragma once

#include <cmath>
#include <string>
#include <string_view>

#include "engine/base/parse.h"
#include "engine/base/random.h"

/// Rounding, and random numbers from the caller's source.
namespace PokerMath {
inline double Round(double number) { return std::round(number); }  // halves away from zero
inline int64_t RoundToLong(double number) { return Saturated<int64_t>(std::round(number)); }
inline double CeilToDouble(double number) { return std::ceil(number); }
inline int CeilToInt(double number) { return Saturated<int>(std::ceil(number)); }

// Returns a number from `least` or 0 up to, but not including, `end`.
inline int RandomInt(RandomSource& source, int least, int end) {
  return least + source.Below(end - least);
}
inline int RandomInt(RandomSource& source, int end) { return source.Below(end); }
inline double RandomDouble(RandomSource& source, double least, double end) {
  return least + (end - least) * source.NextFraction();
}
inline double RandomDouble(RandomSource& source, double end) { return end * source.NextFraction(); }
}  // namespace PokerMath

namespace Hands::Helper {
double Round(double number);               // to nine decimals
std::string RoundToString(double number);  // the same, without trailing zeros: "0.5", "10."
std::string addSpaces(std::string_view text, int length);  // padded to this length, for columns
}  // namespace Hands::Helper
