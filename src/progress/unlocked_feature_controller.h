#pragma once

#include "engine/scene/manager.h"

class Location;

/// Announces the saloons that the player's new level unlocks.
class UnlockedFeatureController : public Manager<UnlockedFeatureController> {
 public:
  void Init();

 private:
  void LevelUpCheck(int level);
};
