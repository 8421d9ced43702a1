#include "blackjack/blackjack_event_handler.h"

#include "engine/scene/class_table.h"

template class ClassTable<BlackjackEventHandler>;
