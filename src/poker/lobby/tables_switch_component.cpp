#include "poker/lobby/tables_switch_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<TablesSwitchComponent>;
