#include "net/level_data.h"

LevelData::LevelData(const Json& entry)
    : levelId(entry["levelId"].As<int>()),
      levelName(entry["levelName"].As<std::string>()),
      xpNeeded(entry["xpNeeded"].As<int64_t>()),
      image(entry["image"].As<int>()),
      rewards(ReadRewards(entry["rewardList"])) {}
