#include "poker/table/poker_client_server_service_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<PokerClientServerServiceComponent>;
