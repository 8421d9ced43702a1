#include "progress/achievements_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<AchievementsController>;
