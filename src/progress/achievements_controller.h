#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Achievements, which are not shown yet.
class AchievementsController : public Manager<AchievementsController> {
 public:
  void loadAchievementData(const Json& /*achievements*/) {}
  int GetAmountClaimAchievements() const { return 0; }
};
