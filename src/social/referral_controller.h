#pragma once

#include "engine/scene/manager.h"

/// Rewards for bringing friends, which are not given yet.
class ReferralController : public Manager<ReferralController> {
 public:
  void Init() {}
  void SetReferralReward(int /*reward*/) {}
};
