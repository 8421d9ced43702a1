#include "promo/promo_message_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<PromoMessageController>;
