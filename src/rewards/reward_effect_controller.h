#pragma once

#include "engine/scene/manager.h"

/// Lets rewards fly to the counters of the top bar. None fly yet.
class RewardEffectController : public Manager<RewardEffectController> {
 public:
  void Init(Object& /*parent*/) {}
};
