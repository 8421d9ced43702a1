#include "hints/hint_enter_area.h"

#include "engine/scene/class_table.h"

template class ClassTable<HintEnterArea>;
