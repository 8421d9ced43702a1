#include "analytics/age_lock_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<AgeLockComponent>;
