#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "progress/games_roles.h"

/// Achievements, which are not shown yet.
class AchievementsController : public Manager<AchievementsController> {
 public:
  void loadAchievementData(const Json& /*achievements*/) {}
  void addProgression(const std::string& /*keyword*/, int64_t /*value*/) {}
  int GetAmountClaimAchievements() const { return 0; }
  int missionsToDo = 0;  // of the device's games service
  void ResetMissionsToDo() { missionsToDo = 0; }
  /// Counts for a quest of the device's games service.
  void IncrementGPEvent(GamesEvent role, int64_t amount);
};
