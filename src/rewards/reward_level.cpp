#include "rewards/reward_level.h"

#include <algorithm>

RewardLevel::RewardLevel(const Json& data) {
  data.TryGet("level", level);
  data.TryGet("title", title);
  data.TryGet("languageKeyTitle", languageKeyTitle);
  data.TryGet("target", target);
  data.TryGet("buyGoldValue", buyGoldValue);
  data.TryGet("image", image);
  data.TryGet("claimed", claimed);
  rewards = ReadRewards(data["rewards"]);
}

int64_t RewardLevel::AmountOf(const std::string& type) const {
  const auto reward = std::ranges::find(rewards, type, &RewardData::type);
  return reward == rewards.end() ? 0 : reward->value;
}
GoldChipsXp RewardLevel::Reward() const {
  GoldChipsXp all{
      .goldAmount = AmountOf("gold"), .chipsAmount = AmountOf("chips"), .xpAmount = AmountOf("xp")};
  for (const RewardData& reward : rewards)
    if (reward.type == "item") all.itemIds.push_back(reward.value);
  return all;
}

std::vector<RewardLevel> ReadRewardLevels(const Json& list) {
  return {list.items().begin(), list.items().end()};
}
