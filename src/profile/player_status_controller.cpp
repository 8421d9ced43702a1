#include "profile/player_status_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<PlayerStatusController>;
