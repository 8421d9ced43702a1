#pragma once

#include <string>

#include "engine/data/json.h"

/// An item whose effect lasts for a limited time.
struct ConsumableData {
  static constexpr const char* TIMED_CONSUMABLE_XP_DOUBLER = "xp_doubler";
  static constexpr const char* TIMED_CONSUMABLE_CIGAR = "cigar";
  static constexpr const char* TIMED_CONSUMABLE_STRAW = "straw";

  explicit ConsumableData(const Json& record)
      : timeLeft(double(record["timeLeft"].As<int64_t>())),
        type(record["type"].As<std::string>()),
        itemId(record["itemId"].As<int64_t>()) {}

  double timeLeft;  // whole seconds
  std::string type;
  int64_t itemId;
};
