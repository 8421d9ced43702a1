#include "rewards/reward_effect_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<RewardEffectController>;
