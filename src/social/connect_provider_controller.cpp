#include "social/connect_provider_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<ConnectProviderController>;
