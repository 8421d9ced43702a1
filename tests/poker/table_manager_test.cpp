#include "core/application_manager.h"
#include "net/time_manager.h"
#include "poker/table_rig.h"
#include "ui/hints/hints_controller.h"

using testing::ElementsAre;

namespace {
class Tables : public TableRig {
 protected:
  void Open(int count) {
    while (count-- > 0) games.StartPokerGame({.uid = "s1"});
  }
};
}  // namespace

TEST_F(Tables, TakeTheLowestSlotAndThePlaceFreedLast) {
  Open(4);
  EXPECT_EQ(games.GetActiveViewId(), 4);
  Open(1);
  ExpectErrors({"No free table slot found"});
  games.ActivateView(2);
  games.DestroyGame(2);
  EXPECT_EQ(games.GetActiveViewId(), 4) << "the last larger one";
  games.DestroyGame(4);
  EXPECT_EQ(games.GetActiveViewId(), 3) << "the last smaller one";
  games.DestroyGame(1);
  EXPECT_EQ(games.GetActiveViewId(), 3);
  Open(2);
  EXPECT_THAT(games.GetActiveViews(), ElementsAre(1, 3, 2));
  EXPECT_FLOAT_EQ(world.FindObject("PokerView_2")->pose.position.y, -15);
}

TEST_F(Tables, ThatCannotBeOpenedLeadBackToTheMaps) {
  games.StartPokerGame({.uid = "nowhere"});
  ExpectErrors({"there is no saloon nowhere"});
  EXPECT_EQ(allEnded, 1);
  EXPECT_FALSE(games.playingPoker);
}

TEST_F(Tables, AreJoinedAnewAfterAPauseOnceTheTokenIsValid) {
  Sit("s1", 4711);
  Open(1);  // this one has no seat yet
  world.Pause(true);
  world.Pause(false);
  rest.CheckTokenExpired();
  ApplicationManager::Instance().OnApplicationResumedAfterSecondsAction(10);
  Frames(2);
  EXPECT_EQ(games.GetCurrentGamesCount(), 1);
  EXPECT_EQ(Sent().Get("id", ""), "4711");
  EXPECT_EQ(allEnded, 0);
  Name(4711);
  EnterRoom(4711, Seated(1, 1001, 100));
  EXPECT_EQ(player.chips(), 900) << "he has paid before";
  EXPECT_EQ(games.CurrentGameId(), "4711");
}

TEST_F(Tables, CanBeSwitchedEveryHalfMinute) {
  EXPECT_TRUE(games.canSwitch());
  TimeManager::Instance().SetServerTime(1'700'000'000'000);
  games.setSwitch(PlayerNavigationController::Instance().GetLocationByUid("s1"), "4711");
  const double now = TimeManager::Instance().serverTime();
  TimeManager::Instance().SetServerTime(now + 29'990);
  EXPECT_FALSE(games.canSwitch());
  TimeManager::Instance().SetServerTime(now + 30'010);
  EXPECT_TRUE(games.canSwitch());
}

TEST_F(Tables, RememberTheTopOffOfEachPlayer) {
  EXPECT_TRUE(games.IsAutoTopoffEnabled());
  games.saveAutoTopoffPreference(false);
  EXPECT_FALSE(games.IsAutoTopoffEnabled());
  player.userId = 1002;
  EXPECT_TRUE(games.IsAutoTopoffEnabled());
}
