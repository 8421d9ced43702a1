#include "poker/table/poker_event_handler.h"

#include "engine/scene/class_table.h"

template class ClassTable<PokerEventHandler>;
