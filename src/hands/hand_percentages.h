#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "hands/card_info.h"

/// A hand that is already complete.
struct HandVO {
  std::vector<int> foundHand;  // its rank, the values that define it, then those of its kickers
  std::vector<CardInfo> foundHandCards;
  size_t handCardAmount = 0;  // how many of them form it; the others are kickers
};

/// The chances of one rank, in percent.
struct HandFunctionRO {
  std::string_view functionName;  // the name of the rank

  /// Indexed by the first and the second value that define a hand. Column 0 holds the sum of its
  /// row. If a single value defines the hand, column 0 holds its chance and column 1 holds -1. The
  /// first field of all is the total.
  std::array<std::array<double, 15>, 15> chances{};
  HandVO found;

  std::string ToString() const;
};

/// The chances of all ranks, from the highest down to the one that is already there.
struct HandPercentagesRO {
  std::array<std::optional<HandFunctionRO>, 10> ranks;
  std::array<double, 10> totalPercentages{};
  HandVO found;

  std::string ToString() const;
};
