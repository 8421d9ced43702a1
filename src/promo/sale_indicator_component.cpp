#include "promo/sale_indicator_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<SaleIndicatorComponent>;
