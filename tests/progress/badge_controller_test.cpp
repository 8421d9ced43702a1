#include "profile/badge_controller.h"

#include <gtest/gtest.h>

#include "net/user_game_info.h"
#include "rig/rig.h"

TEST(Badges, AreWonStepByStep) {
  Rig rig;
  BadgeController& badges = BadgeController::Instance();
  const Json none;
  EXPECT_FALSE(badges.getHighestBadgeTypeAndLevel(none));
  for (
      const char* ladder :
      {R"({"badgeKey":"A","badgePriority":1,"badgeLevels":[{"badgeLevel":0,"badgeImageId":101,)"
       R"("badgeTournamentWins":1},{"badgeLevel":1,"badgeImageId":102,"badgeTournamentWins":3}]})",
       R"({"badgeKey":"B","badgePriority":1,"badgeLevels":[{"badgeLevel":0,"badgeImageId":201}]})",
       R"({"badgeKey":"D","badgePriority":2,"badgeLevels":[{"badgeLevel":0,"badgeImageId":401}]})"})
    badges.addBadgeToConfig(Json::Parse(ladder));
  UserGameInfo::Instance().badges = {};
  EXPECT_EQ(badges.incrementBadgeLevelProgression("A")->badgeImageId, 101);
  EXPECT_FALSE(badges.incrementBadgeLevelProgression("A"));
  EXPECT_FALSE(badges.incrementBadgeLevelProgression("A"));
  EXPECT_EQ(badges.getCurrentBadgeProgression("A"), 2);
  EXPECT_EQ(badges.incrementBadgeLevelProgression("A")->badgeImageId, 102);
  EXPECT_EQ(badges.getCurrentBadgeLevelPerType("A"), 2);
  EXPECT_EQ(badges.getHighestBadgeTypeAndLevel(Json::Parse(R"({"B":1,"A":1})"))->badgeImageId, 101);
  EXPECT_EQ(badges.getHighestBadgeTypeAndLevel(Json::Parse(R"({"A":1,"D":1})"))->badgeImageId, 401);
  EXPECT_FALSE(badges.getHighestBadgeTypeAndLevel(Json::Parse(R"({"A":0.9})")));
  EXPECT_EQ(badges.getImageIdForBadgeByTypeAndLevel("C", 0), -1);
}
