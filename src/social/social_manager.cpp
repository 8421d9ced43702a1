#include "social/social_manager.h"

#include "core/q_config.h"
#include "engine/scene/class_table.h"
#include "platform/games_services.h"
#include "progress/amazon_game_circle.h"

template class ClassTable<SocialManager>;

void SocialManager::GetFBFriendsListStandalone(Reply<Json> onComplete) {
  CallLater("friends", 0, [=] { onComplete({}); });
}

void SocialManager::UnlockAchievement(GamesAchievement role) {
  if (IsKindle()) AmazonGameCircle::Instance().IncrementAchievement(role);
  else GamesServices::Instance().UnlockAchievement(GamesServiceId(role));
}
void SocialManager::IncrementAchievement(GamesAchievement role, int steps) {
  if (IsKindle()) AmazonGameCircle::Instance().IncrementAchievement(role);
  else GamesServices::Instance().IncrementAchievement(GamesServiceId(role), steps);
}
