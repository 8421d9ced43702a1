#include "poker/table/poker_event_handler.h"
#include "rig/rig.h"

namespace {
struct TableHubs : testing::Test, Rig {
  PokerEventHandler& hubs = PokerEventHandler::Instance();
};
}  // namespace

TEST_F(TableHubs, EachTableHasItsOwnHub) {
  hubs.AddPokerEvents(101, 1);
  hubs.AddPokerEvents(102, 2);
  std::string heard;
  for (const uint32_t id : {101, 102})
    hubs.GetPokerEvents(id)->OnPlayerAction.Add(this, [&, id](PokerPlayer::Action, int64_t chips) {
      heard += std::to_string(id) + ":" + std::to_string(chips) + " ";
    });
  hubs.GetPokerEventsWithViewId(2)->PlayerAction(PokerPlayer::Action::RAISE, 3'000'000'000);
  hubs.AddPokerEvents(101, 1);  // keeps the hub and its listeners
  hubs.GetPokerEvents(101)->PlayerAction(PokerPlayer::Action::FOLD);
  EXPECT_EQ(heard, "102:3000000000 101:0 ");
}

TEST_F(TableHubs, AViewIdStaysWithItsFirstTableUntilThatIsRemoved) {
  hubs.AddPokerEvents(101, 20);
  hubs.AddPokerEvents(102, 20);  // in a restart the new view exists before the old one is destroyed
  EXPECT_EQ(hubs.GetPokerEventsWithViewId(20), hubs.GetPokerEvents(101));
  hubs.RemovePokerEventsOf(102);
  EXPECT_TRUE(hubs.GetPokerEventsWithViewId(20));
  hubs.RemovePokerEvents(7);
  hubs.RemovePokerEvents(20);
  EXPECT_FALSE(hubs.GetPokerEvents(101));
  EXPECT_FALSE(hubs.GetPokerEventsWithViewId(20));
  ExpectErrors({"instanceId 101", "viewId 20"});
}

TEST_F(TableHubs, AListenerMayCloseTheTable) {
  hubs.AddPokerEvents(101, 1);
  const Ref<PokerEvents> hub = hubs.GetPokerEvents(101);
  int heard = 0;
  hub->OnLeaveRoom.Add(this, [&] { hubs.RemovePokerEvents(1); });
  hub->OnLeaveRoom.Add(this, [&] { ++heard; });
  hub->LeaveRoom();
  EXPECT_EQ(heard, 1);
  EXPECT_FALSE(hub);
}
