#include "analytics/games_roles.h"

#include <set>

#include "accounts/social_manager.h"
#include "analytics/amazon_game_circle.h"
#include "core/q_config.h"
#include "platform/local.h"
#include "progress/achievements_controller.h"
#include "rig/rig.h"

TEST(GamesRoles, HaveUniqueIds) {
  std::set<std::string> ids{""};
  for (const auto& [role, name] : enumTable<GamesAchievement>)
    if (!name.empty()) EXPECT_TRUE(ids.insert(GamesServiceId(role)).second) << name;
  for (const auto& [role, name] : enumTable<GamesEvent>)
    if (!name.empty()) EXPECT_TRUE(ids.insert(GamesServiceId(role)).second) << name;
  EXPECT_EQ(ids.size(), 1u + 8 + 12);
  EXPECT_EQ(GamesServiceSteps(GamesAchievement::HandsWon20), 20);
}

TEST(GamesRoles, AreReportedToTheGamesServiceOfTheDevice) {
  Rig rig;
  QConfig::Config().deviceProvider = "android";
  SocialManager::Instance().UnlockAchievement(GamesAchievement::Rebuy);
  AchievementsController::Instance().IncrementGPEvent(GamesEvent::WinChips, 5'000'000'000);
  const auto& heard = WorldSingleton<LocalGamesServices>().calls;
  ASSERT_EQ(heard.size(), 2u);
  EXPECT_EQ(heard[0], "UnlockAchievement dustvale.rebuy");
  EXPECT_EQ(heard[1], "IncrementEvent dustvale.win_chips 2147483647");
}

TEST(GamesRoles, AreReportedToKindleInPercent) {
  Rig rig;
  QConfig::Config().deviceProvider = "amazon_kindle";
  LocalKindleGames& service = WorldSingleton<LocalKindleGames>();
  const auto win = [&] {
    SocialManager::Instance().IncrementAchievement(GamesAchievement::HandsWon20, 7);
    AchievementsController::Instance().IncrementGPEvent(GamesEvent::WinChips, 5);
    rig.Frames(2);
  };
  AmazonGameCircle::Instance().Init();
  rig.Frames(3);
  win();
  EXPECT_FALSE(AmazonGameCircle::Instance().IsReady());
  rig.ExpectErrors({"this is no Kindle", "dustvale.hands_won_20"});

  service.failure = "";
  service.achievements = {{"dustvale.hands_won_20", 15}};
  service.Start();
  rig.Frames(3);
  EXPECT_TRUE(AmazonGameCircle::Instance().IsReady());
  win();
  EXPECT_EQ(service.calls.back(), "SetProgress dustvale.hands_won_20 20");
  EXPECT_TRUE(WorldSingleton<LocalGamesServices>().calls.empty());
}
