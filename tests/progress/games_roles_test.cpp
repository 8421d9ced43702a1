#include "progress/games_roles.h"

#include <set>

#include "core/q_config.h"
#include "platform/local.h"
#include "progress/achievements_controller.h"
#include "rig/rig.h"
#include "social/social_manager.h"

TEST(GamesRoles, EachHasAnIdOfItsOwn) {
  std::set<std::string> ids{""};
  for (const auto& [role, name] : enumTable<GamesAchievement>)
    if (!name.empty()) EXPECT_TRUE(ids.insert(GamesServiceId(role)).second) << name;
  for (const auto& [role, name] : enumTable<GamesEvent>)
    if (!name.empty()) EXPECT_TRUE(ids.insert(GamesServiceId(role)).second) << name;
  EXPECT_EQ(ids.size(), 1u + 8 + 12);
  EXPECT_EQ(GamesServiceSteps(GamesAchievement::HandsWon20), 20);
}

TEST(GamesRoles, ReachTheServiceOfTheDevice) {
  Rig rig;
  const auto& heard = OfWorld<LocalGamesServices>().calls;
  for (const char* provider : {"android", "amazon_kindle"}) {
    QConfig::Config().deviceProvider = provider;
    SocialManager::Instance().UnlockAchievement(GamesAchievement::Rebuy);
    AchievementsController::Instance().IncrementGPEvent(GamesEvent::WinChips, 5'000'000'000);
    EXPECT_EQ(heard.size(), 2u) << provider;
  }
  EXPECT_EQ(heard.at(0), "UnlockAchievement dustvale.rebuy");
  EXPECT_EQ(heard.at(1), "IncrementEvent dustvale.win_chips 2147483647");
}
