#pragma once

#include "engine/scene/manager.h"

/// Announces the saloons that a new level opens.
class UnlockedFeatureController : public Manager<UnlockedFeatureController> {
 public:
  void Init();

 private:
  void LevelUpCheck(int level);

  bool inited_ = false;
};
