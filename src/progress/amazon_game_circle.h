#pragma once

#include "engine/scene/manager.h"
#include "progress/games_roles.h"

/// The games service of Kindle devices, which no build reaches yet.
class AmazonGameCircle : public Manager<AmazonGameCircle> {
 public:
  void Init() {}
  void IncrementAchievement(GamesAchievement /*role*/) {}  // by one of its steps
};
