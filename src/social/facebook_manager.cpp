#include "social/facebook_manager.h"

#include "engine/scene/class_table.h"

template class ClassTable<FacebookManager>;
