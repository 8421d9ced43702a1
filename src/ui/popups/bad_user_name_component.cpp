#include "ui/popups/bad_user_name_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<BadUserNameComponent, Tap<&BadUserNameComponent::OkeConfirm>>;
