#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/manager.h"

/// Lets rewards fly to the counters of the top bar. None fly yet.
class RewardEffectController : public Manager<RewardEffectController> {
 public:
  enum class TYPE { REWARD_TYPE_XP, REWARD_TYPE_TEAMXP };

  void Init(Object& /*parent*/) {}
  void StartEffect(glm::vec3 /*startPosition*/, const Ref<Object>& /*target*/, TYPE /*type*/,
                   int /*amount*/, bool /*targetBounce*/) {}
};
