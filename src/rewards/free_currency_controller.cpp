#include "rewards/free_currency_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<FreeCurrencyController>;
