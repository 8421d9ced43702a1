#include "promo/message_button_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<MessageButtonComponent>;
