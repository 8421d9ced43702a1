#include "world/unlocked_feature_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<UnlockedFeatureController>;
