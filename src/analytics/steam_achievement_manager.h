#pragma once

#include <string>

#include "engine/scene/manager.h"

/// The desktop store's statistics, which no build reports.
class SteamAchievementManager : public Manager<SteamAchievementManager> {
 public:
  void Init() {}
  void setStat(const std::string& /*name*/, int /*value*/) {}
  void incrementStat(const std::string& /*name*/, int /*by*/) {}
};
