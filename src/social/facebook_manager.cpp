#include "social/facebook_manager.h"

#include "core/application_manager.h"
#include "engine/scene/class_table.h"
#include "net/user_game_info.h"
#include "platform/facebook.h"

template class ClassTable<FacebookManager>;

void FacebookManager::TrackPurchase(double dollars) {
  Facebook& facebook = Facebook::Instance();
  if (facebook.initialized()) facebook.LogPurchase(dollars, "USD");
}
void FacebookManager::CallFBLogout() {
  UserGameInfo& player = UserGameInfo::Instance();
  player.userId = -1;
  player.getUserData("general").Add("lastlogin", "");
  player.savePlayerData("general");
  ApplicationManager::Instance().RestartGame();
}
