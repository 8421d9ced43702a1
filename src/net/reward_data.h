#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Json;

/// A reward: an amount of "xp", "chips", "gold" or "leader_board_points", or the item whose id is
/// the value. The description of a prize has a range instead of a value.
struct RewardData {
  std::string type;
  int64_t value = 0;
  int64_t minValue = 0, maxValue = 0;
};
std::vector<RewardData> ReadRewards(const Json& list);
