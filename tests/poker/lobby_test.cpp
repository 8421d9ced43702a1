#include "engine/input/slider.h"
#include "engine/text/label.h"
#include "poker/lobby/exit_saloon_component.h"
#include "poker/lobby/select_buyin_dialog_component.h"
#include "poker/table_rig.h"
#include "progress/badge_controller.h"
#include "ui/hints/hints_controller.h"
#include "ui/topbar/top_bar_controller.h"
#include "world/saloon_unlock.h"

using testing::ElementsAre;

namespace {
class Lobby : public TableRig {
 protected:
  static std::string Text(const Component& of, const char* label) {
    return of.object().FindNearest(label)->GetBelow<Label>()->Text();
  }
  static bool Shows(const Component& of, const char* part) {
    return of.object().FindNearest(part)->activeSelf();
  }
};
}  // namespace

TEST_F(Lobby, ProposesTheBuyInThatHeChoseLastAsFarAsHeCanPayIt) {
  auto& dialogue = Make<SelectBuyinDialogComponent>("parts/select_buyin");
  const struct {
    int64_t least, most, kept, chips, fee;
    const char* proposed;
    bool canPlay;
  } cases[] = {
      {1000, 10000, -1, 50000, 0, "$10,000", true},
      {1000, 10000, 6400, 50000, 0, "$6,400", true},
      {1000, 10000, 10000, 4250, 0, "$4,200", true},
      {1000, 10000, 10001, 50000, 0, "$10,000", true},  // no longer offered
      {1000, 10000, -1, 999, 0, "$10,000", false},
      {1000, 10000, -1, 10000, 0, "$10,000", true},
      {1000, 10000, -1, 10000, 1, "$9,900", true},
      {0, 1099, 990, 50000, 0, "$990", true},
      {1000, 2090, -1, 2000, 0, "$1,981", true},  // steps of 109
      {1000, 1050, -1, 1049, 0, "$1,000", true},  // only two places
      {9'000'000'000, 90'000'000'000, -1, 10'000'000'050, 0, "$10,000,000,000", true},
  };
  for (const auto& one : cases) {
    Json record = player.getUserData("1001");
    record.Add("buyin_x", one.kept);
    player.SetChips(one.chips);
    BuyInOffer offer;
    offer.minimum = one.least;
    offer.maximum = one.most;
    offer.fee = one.fee;
    offer.uid = "x";
    dialogue.init(offer);
    EXPECT_EQ(Text(dialogue, "SelectedBuyinLabel"), one.proposed) << one.most << " " << one.kept;
    EXPECT_EQ(Shows(dialogue, "PlayBtn"), one.canPlay) << one.proposed;
    EXPECT_NE(Shows(dialogue, "GetChipsBtn"), one.canPlay);
    dialogue.object().FindNearest("Slider")->Get<Slider>()->SetValue(1);
    EXPECT_EQ(Text(dialogue, "SelectedBuyinLabel"), Text(dialogue, "MaxBuyinLabel"));
  }
}

TEST_F(Lobby, KeepsTheTopOffOfWhoLooksAtATableWithoutIt) {
  auto& dialogue = Make<SelectBuyinDialogComponent>("parts/select_buyin");
  BuyInOffer offer;
  offer.minimum = 100;
  offer.maximum = 400;
  dialogue.init(offer);
  EXPECT_TRUE(games.IsAutoTopoffEnabled());
  EXPECT_FALSE(Shows(dialogue, "HolderSettings"));
  offer.hasAutoTopOff = true;
  dialogue.init(offer);
  EXPECT_TRUE(Shows(dialogue, "HolderSettings"));
}

TEST_F(Lobby, TellsWhatLeavingMeansAndLeavesTheTableThatWasMeant) {
  auto& popup = Make<ExitSaloonComponent>("popups/ExitSaloonPopup");
  HintsController::Instance().SetFirstTimePoker(false);
  std::vector<int> left;
  TopBarController::Instance().OnExitRoomLeavePopupEvent.Add(
      &popup, [&](bool, int viewId) { left.push_back(viewId); });
  const auto open = [&](const char* uid) {
    const Ref<Location> saloon = PlayerNavigationController::Instance().GetLocationByUid(uid);
    popup.object().SetActive(true);
    popup.CustomStart(std::vector<Value>{int64_t(1500), saloon});
  };
  games.StartPokerGame({.uid = "s1"});
  open("s1");
  EXPECT_TRUE(Shows(popup, "SwitchBtn"));
  EXPECT_FALSE(Shows(popup, "LeaveAllSaloons"));
  EXPECT_TRUE(Shows(popup, "Winnings"));
  Tap("CloseButton");
  Tap("ExitBtn");  // while it closes
  EXPECT_THAT(left, ElementsAre());

  games.StartPokerGame({.uid = "s2"});
  open("s1");  // he has looked at another table meanwhile
  EXPECT_FALSE(Shows(popup, "SwitchBtn"));
  Tap("ExitBtn");
  Tap("ExitBtn");
  EXPECT_THAT(left, ElementsAre(1));
  open("s2");
  EXPECT_FALSE(Shows(popup, "Winnings"));
  Tap("LeaveAllSaloons");
  EXPECT_THAT(left, ElementsAre(1, 1, 2));
}

TEST_F(Lobby, SellsASaloonOnceOrNotAtAll) {
  PlayerNavigationController& navigation = PlayerNavigationController::Instance();
  navigation.SetData(MakeShared<NavData>(Json::Parse(
      R"({"regionList":[{"uid":"r","index":0,"name":"","areas":[{"uid":"a","areaId":1,"level":0,)"
      R"("areaLocations":[{"uid":"x","saloonId":7,"index":0,"name":"","languageKeyName":"",)"
      R"("type":"CASHGAME_SALOON","template":{"level":50,"unlockPrice":4}}]}]}]})")));
  const Ref<Location> saloon = navigation.GetLocationByUid("x");
  std::vector<bool> ends;
  SaloonUnlock::Instance().OnEnded.Add(
      this, [&](int, const Ref<Location>&, bool bought) { ends.push_back(bought); });
  SaloonUnlock::Instance().Buy(saloon);
  Frames(1);
  Reply(fmt::format(R"({{"cmd":"Error","cmdId":{}}})", Sent().Get<int>("cmdId")));
  EXPECT_EQ(player.gold(), 10);
  SaloonUnlock::Instance().Buy(saloon);
  Frames(1);
  Reply(fmt::format(R"({{"cmd":"BuyUnlock","cmdId":{},"unlockedLocations":[7]}})",
                    Sent().Get<int>("cmdId")));
  EXPECT_EQ(player.gold(), 6);
  EXPECT_TRUE(saloon->accessible());
  EXPECT_THAT(ends, ElementsAre(false, true));
}
