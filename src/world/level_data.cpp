#include "world/level_data.h"

LevelData::LevelData(const Json& entry)
    : levelId(entry["levelId"].As<int>()),
      levelName(entry["levelName"].As<std::string>()),
      xpNeeded(entry["xpNeeded"].As<int64_t>()),
      image(entry["image"].As<int>()) {
  for (const Json& reward : entry["rewardList"].items())
    rewards.push_back({reward["type"].As<std::string>(), reward["value"].As<int64_t>()});
}
