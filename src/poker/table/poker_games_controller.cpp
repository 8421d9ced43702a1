#include "poker/table/poker_games_controller.h"

#include "engine/scene/class_table.h"

template class ClassTable<PokerGamesController>;
