#include "ui/widgets/gui_manager.h"

#include "engine/scene/class_table.h"

template class ClassTable<GUIManager, Field<&GUIManager::_skin>>;
