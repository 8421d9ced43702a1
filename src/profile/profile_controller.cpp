#include "profile/profile_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<ProfileController>;
