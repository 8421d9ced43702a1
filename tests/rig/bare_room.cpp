#include "rig/bare_room.h"

#include "engine/scene/class_table.h"

template class ClassTable<BareRoom>;
