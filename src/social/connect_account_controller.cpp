#include "social/connect_account_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<ConnectAccountController>;
