#include "progress/achievements_controller.h"

#include "core/q_config.h"
#include "engine/scene/class_table.h"
#include "platform/games_services.h"

template class ClassTable<AchievementsController>;

void AchievementsController::IncrementGPEvent(GamesEvent role, int64_t amount) {
  if (!IsKindle())
    GamesServices::Instance().IncrementEvent(GamesServiceId(role), Saturated<int>(amount));
}
