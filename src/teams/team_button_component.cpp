#include "teams/team_button_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<TeamButtonComponent>;
