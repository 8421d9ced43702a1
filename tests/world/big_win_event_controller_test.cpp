#include "world/big_win_event_controller.h"

#include <fmt/format.h>

#include "net/rest_rig.h"

namespace {
std::string EventRecord(int64_t id, int64_t saloon, double start, double duration) {
  return fmt::format(R"({{"bigwinEventId":{},"locationId":{},"startTime":{},"duration":{},)"
                     R"("dressCode":"Straw hat","allowedHats":5,"cooldownSkipPrice":4,)"
                     R"("currentStack":7000000000}})",
                     id, saloon, start, duration);
}

/// A fixture whose server clock starts at a whole second.
struct BigWinEvents : testing::Test {
  BigWinEvents() { TimeManager::Instance().SetServerTime(now * 1000); }
  void ReceiveList(const std::string& list) {
    rig.rest.OnSMFResponds(
        Json::Parse(R"({"cmd":"GetBigwinEventList","bigwinEventList":[)" + list + "]}"));
  }
  static constexpr double now = 1'000'000;
  RestRig rig;
  BigWinEventController& events = BigWinEventController::Instance();
};
}  // namespace

TEST_F(BigWinEvents, UseTheClockOfTheServer) {
  ReceiveList(EventRecord(1, 17, now - 100, 100) + "," + EventRecord(2, 17, now + 500, 50) + "," +
              EventRecord(3, 17, now - 10, 60) + "," + EventRecord(4, 18, now, 60));
  const struct {
    int64_t event;
    bool active;
    double timeLeft, start, end;
  } cases[] = {
      {1, false, 0, now - 100, now},  // ends in this second
      {2, false, 500, now + 500, now + 550},
      {3, true, 50, now - 10, now + 50},
      {4, false, 60, now, now + 60},  // begins in this second
      {9, false, -1, 0, 0},
  };
  for (const auto& one : cases) {
    EXPECT_EQ(events.GetBigWinActive(one.event), one.active) << one.event;
    EXPECT_EQ(events.GetBigWinTimeLeft(one.event), one.timeLeft) << one.event;
    EXPECT_EQ(events.GetStartTime(one.event), one.start);
    EXPECT_EQ(events.GetBigWinEndTime(one.event), one.end);
  }
  EXPECT_EQ(events.GetBigWinId(17), 3);
  EXPECT_EQ(events.GetBigWinId(16), -1);
  rig.Seconds(51);
  EXPECT_EQ(events.GetBigWinId(17), 2);  // the next event
}

TEST_F(BigWinEvents, ReturnDefaultsForUnknownIds) {
  for (const bool known : {false, true}) {
    if (known) ReceiveList(EventRecord(3, 17, now - 10, 60));
    EXPECT_EQ(events.GetBigWinDresscode(3), known ? "Straw hat" : "N/A");
    EXPECT_EQ(events.GetHatTagIdByBigWinId(3), known ? 5 : -1);
    EXPECT_EQ(events.GetHatTagIdBySaloonId(17), known ? 5 : -1);
    EXPECT_EQ(events.GetCooldownSkipPrice(3), known ? 4 : 0);
    EXPECT_EQ(events.GetBigWinCurrentStack(3), known ? 7'000'000'000 : 0);
    int64_t saloon = 0;
    events.OnPlayBigWinTournament.ReplaceAll(&rig, [&](int64_t id) { saloon = id; });
    events.PlayBigWinTournament(3);
    EXPECT_EQ(saloon, known ? 17 : -1);
  }
}

TEST_F(BigWinEvents, AreReplacedByACompleteListOnly) {
  int updates = 0;
  events.OnBigWinDataUpdated.Add(&rig, [&] { ++updates; });
  ReceiveList(EventRecord(3, 17, now, 60));
  rig.rest.OnSMFResponds(Json::Parse(R"({"cmd":"GetBigwinEventList"})"));
  EXPECT_EQ(updates, 1);
  EXPECT_TRUE(events.GetBigWinData(3));
  ReceiveList(R"({"bigwinEventId":3,"locationId":17},7,)" + EventRecord(4, 17, now, 60));
  EXPECT_EQ(updates, 2);
  EXPECT_FALSE(events.GetBigWinData(3));
  EXPECT_TRUE(events.GetBigWinData(4));
}

TEST_F(BigWinEvents, AreRequestedEveryTenMinutesAndWhenOneHasEnded) {
  const auto asked = [&] {
    long count = 0;
    for (const auto& call : rig.backend.open)
      count += call->request.url.find("get-bigwin-event-list") != std::string::npos;
    return count;
  };
  const auto pass = [&](double seconds) {
    TimeManager& clock = TimeManager::Instance();
    clock.SetServerTime(clock.serverTime() + seconds * 1000);
    rig.Frames(2);
  };
  pass(601);
  EXPECT_EQ(asked(), 0);  // not before Init
  events.Init();
  rig.EndStartUp();
  rig.Frames(2);
  EXPECT_EQ(asked(), 1);
  rig.Reply(R"({"cmd":"GetBigwinEventList","bigwinEventList":[]})");
  pass(599);
  EXPECT_EQ(asked(), 0);
  pass(2);
  EXPECT_EQ(asked(), 1);
  const double time = TimeManager::Instance().serverTime() / 1000;
  rig.Reply(R"({"cmd":"GetBigwinEventList","bigwinEventList":[)" +
            EventRecord(3, 17, time - 60, 90) + "]}");
  pass(30);
  EXPECT_EQ(asked(), 0);
  pass(10);
  EXPECT_EQ(asked(), 1) << "the next event is unknown";
  rig.Answer(500, "");
  pass(9);
  EXPECT_EQ(asked(), 0);
  pass(2);
  EXPECT_EQ(asked(), 1);  // sooner after a failure
}
