#include "promo/promo_message.h"

#include "engine/scene/class_table.h"

template class ClassTable<PromoMessage>;
