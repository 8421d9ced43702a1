#include "net/reward_data.h"

#include "engine/data/json.h"

std::vector<RewardData> ReadRewards(const Json& list) {
  std::vector<RewardData> rewards;
  for (const Json& one : list.items())
    rewards.push_back({.type = one.Get("type", ""),
                       .value = one.Get<int64_t>("value"),
                       .minValue = one.Get<int64_t>("minValue"),
                       .maxValue = one.Get<int64_t>("maxValue")});
  return rewards;
}
