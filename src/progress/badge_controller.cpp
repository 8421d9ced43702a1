#include "progress/badge_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<BadgeController>;
