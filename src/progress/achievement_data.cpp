#include "progress/achievement_data.h"

#include "engine/base/log.h"

AchievementData::AchievementData(const Json& data) {
  data.TryGet("achievementId", achievementId);
  data.TryGet("type", type);
  data.TryGet("keyword", keyword);
  data.TryGet("name", name);
  data.TryGet("description", description);
  data.TryGet("languageKeyName", languageKeyName);
  data.TryGet("languageKeyDescription", languageKeyDescription);
  data.TryGet("image", image);
  data.TryGet("progress", progress);
  for (const Json& level : data["levels"].items())
    if (level["target"].IsNumber()) levels.emplace_back(level);
    else Log(LogLevel::Warning, "a level of the achievement " + name + " has no target");
}

float AchievementData::ProgressRatio() const {
  return currentLevel().target > 0 && progress > 0 ? float(progress) / float(currentLevel().target)
                                                   : 0;
}
bool AchievementData::checkLevelMessageShown() {
  for (AchievementLevelData& level : levels)
    if (!level.claimed && !level.msgShown && level.target <= progress) return level.msgShown = true;
  return false;
}
