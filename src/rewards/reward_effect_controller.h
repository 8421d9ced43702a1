#pragma once

#include "engine/manager.h"

/// Lets rewards fly to the counters of the top bar. None fly yet.
class RewardEffectController : public Manager<RewardEffectController> {
 public:
  void Init(Object& /*parent*/) {}
};
