#include "platform/steam_achievement_manager.h"

#include "engine/scene/class_table.h"

template class ClassTable<SteamAchievementManager>;
