#pragma once

#include "engine/manager.h"

/// Tells the player what a new level opens. Nothing yet.
class UnlockedFeatureController : public Manager<UnlockedFeatureController> {
 public:
  void Init() {}
};
