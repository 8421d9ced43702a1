#pragma once

#include "engine/scene/manager.h"

/// Tells the player what a new level opens. Nothing yet.
class UnlockedFeatureController : public Manager<UnlockedFeatureController> {
 public:
  void Init() {}
};
