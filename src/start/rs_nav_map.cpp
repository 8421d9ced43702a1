#include "start/rs_nav_map.h"

#include "engine/scene/class_table.h"
#include "world/player_navigation_controller.h"

template class ClassTable<RS_NavMap>;

void RS_NavMap::OnStart() {
  PlayerNavigationController::SetState(PlayerNavigationController::STATE::WORLD_MAP);
}
