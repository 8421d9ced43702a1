#include "progress/achievement_data.h"

#include "engine/base/log.h"

AchievementLevelData::AchievementLevelData(const Json& data) {
  data.Take("level", level);
  data.Take("target", target);
  data.Take("title", title);
  data.Take("languageKeyTitle", languageKeyTitle);
  data.Take("image", image);
  data.Take("claimed", claimed);
  for (const Json& reward : data["rewards"].items())
    rewards.push_back({.type = reward.Get("type", ""), .value = reward.Get<int64_t>("value")});
}

AchievementData::AchievementData(const Json& data) {
  data.Take("achievementId", achievementId);
  data.Take("type", type);
  data.Take("keyword", keyword);
  data.Take("name", name);
  data.Take("image", image);
  data.Take("progress", progress);
  for (const Json& level : data["levels"].items())
    if (level["target"].IsNumber()) levels.emplace_back(level);
    else Log(LogLevel::Warning, "a level of the achievement " + name + " has no target");
}

float AchievementData::Share() const {
  return now().target > 0 && progress > 0 ? float(progress) / float(now().target) : 0;
}
int64_t AchievementData::GetReward(const std::string& rewardType) const {
  for (const RewardData& reward : now().rewards)
    if (reward.type == rewardType) return reward.value;
  return 0;
}
std::vector<int64_t> AchievementData::GetItemRewards() const {
  std::vector<int64_t> items;
  for (const RewardData& reward : now().rewards)
    if (reward.type == "item") items.push_back(reward.value);
  return items;
}
bool AchievementData::checkLevelMessageShown() {
  for (AchievementLevelData& level : levels)
    if (!level.claimed && !level.msgShown && level.target <= progress) return level.msgShown = true;
  return false;
}
