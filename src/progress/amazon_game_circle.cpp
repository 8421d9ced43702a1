#include "progress/amazon_game_circle.h"

#include "engine/scene/class_table.h"

template class ClassTable<AmazonGameCircle>;
