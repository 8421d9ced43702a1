#include <fmt/format.h>

#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "localserver/backend.h"
#include "net/rest_rig.h"
#include "net/user_game_info.h"
#include "rewards/chest_reward_animation_data.h"
#include "rewards/collect_bonus_controller.h"
#include "rewards/free_currency_controller.h"
#include "rewards/spinning_wheel_controller.h"
#include "rewards/wheel_parts.h"
#include "shop/shop_controller.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/popups.h"

namespace {
/// Client and local server, whose answers may get lost or come late.
class RewardsEvening : public testing::Test, public RestRig {
 protected:
  RewardsEvening() {
    rest.userService().OnUserLoggedIn.Add(this, [](const Json& reply) {
      UserInfoDataProccessor::InitialiseUserData(reply);
      UserInfoDataProccessor::Instance().InitiateDataLoading(Json::Object(), "EN");
    });
    player.OnGoldChipsXpChanged.Add(this, [this](const GoldChipsXp& reward) {
      if (reward.xpAmount > 0) player.SetXp(player.xp() + reward.xpAmount);
    });
    server.Change(Json::Parse(R"({"needsTutorial": false})"));
    rest.userService().DoLogin("0f3a5c7e9b1d2f4a6c8e0b2d4f6a8c0e", "guest", "d", false, {}, "", "");
    Run(20);
    ShopController::Instance().UpdateItemsAndDiscount();
    Run(20);
    EndStartUp();
    Run(20);
    holder = world.root().AddObject("Popups");
    HostPopups({"popups/SpinningWheel", "popups/SpinningBonus", "popups/ChestAnimationReward"},
               *holder);
    PopupManager::Instance().Init();
    wheel.Init();
    FreeCurrencyController::Instance().InitSDK();
    Run(20);
  }
  /// What the next login brings.
  void TakeWhatIsBooked() {
    const Json own = server.PlayerOf(player.userId), user = own["user"];
    player.SetChips(user.Get<int64_t>("chips"));
    player.SetGold(user.Get<int64_t>("gold"));
    player.SetLevel(user.Get<int>("level"));
    player.SetXp(user.Get<int64_t>("xp"));
    ShopController& shop = ShopController::Instance();
    for (const int64_t id : {112, 401, 701, 703})
      shop.RemoveItemFromInventory(
          id, shop.GetInventoryAmount(id) - own["items"].Get<int64_t>(std::to_string(id)));
  }
  void Run(int frames, double seconds = 1.0 / 60) {
    LogIn();  // the token never expires
    for (int frame = 0; frame < frames; ++frame) {
      while (!backend.open.empty() && frame >= delay) {
        const HttpRequest& request = backend.open.at(0)->request;
        const std::string path = request.url.substr(std::string("http://127.0.0.1").size());
        const Backend::Reply reply =
            server.Answer(path, request.fields.empty() ? "" : request.fields[0].second);
        if (loses > 0 && loses--) backend.End(0, HttpState::Error);
        else backend.End(0, HttpState::Finished, reply.status, reply.body);
      }
      world.Frame(seconds);
    }
  }
  void Press(bool down) {
    const glm::vec2 middle(float(Screen::Current().width()) / 2,
                           float(Screen::Current().height()) / 2);
    if (down) Input::Instance().PointerDown(0, middle);
    else Input::Instance().PointerUp(0, middle);
    Run(1);
  }
  void Lay(const std::string& change) { server.Change(Json::Parse(change)); }
  int64_t Booked() { return server.PlayerOf(player.userId)["user"].Get<int64_t>("chips"); }
  std::string Here() {
    std::string things;
    for (const int64_t id : {112, 401, 701, 703})
      things += fmt::format(" {}:{}", id, ShopController::Instance().GetInventoryAmount(id));
    return fmt::format("{} {} {} {}{}", player.chips(), player.gold(), player.level(), player.xp(),
                       things);
  }
  std::string There() {
    const Json own = server.PlayerOf(player.userId), user = own["user"];
    std::string things;
    for (const int64_t id : {112, 401, 701, 703})
      things += fmt::format(" {}:{}", id, own["items"].Get<int64_t>(std::to_string(id)));
    return fmt::format("{} {} {} {}{}", user.Get<int64_t>("chips"), user.Get<int64_t>("gold"),
                       user.Get<int>("level"), user.Get<int64_t>("xp"), things);
  }
  Object& Popup(const std::string& name) { return *holder->FindNearest(name); }
  /// What stands on the line of the reel.
  int64_t OnTheLine() {
    int64_t value = -1;
    for (const auto& cell : Popup("SpinningWheel").GetAllBelow<SpinningWheelValue>())
      if (std::abs(cell->object().pose.position.y) < 1) value = cell->GetValue();
    return value;
  }

  Ref<Object> holder;  // of the popups
  Backend server;
  int loses = 0;  // so many answers
  int delay = 0;  // frames before one comes
  UserGameInfo& player = UserGameInfo::Instance();
  SpinningWheelController& wheel = SpinningWheelController::Instance();
};
}  // namespace

TEST_F(RewardsEvening, TheReelRestsOnWhatIsBooked) {
  RandomSource chance(5);
  for (int spin = 0; spin < 100; ++spin) {
    const double frame = spin % 2 ? 1.0 / 30 : 1.0 / 60;
    Lay(fmt::format(R"({{"bonusSpin":{{"endTime":0,"jackpotSpinProgress":{}}}}})", spin % 6));
    delay = chance.Below(20);
    const int64_t before = Booked();
    wheel.UpdateData(BonusSpinData(server.PlayerOf(player.userId)["bonusSpin"]));
    BonusSpinData state = wheel.State();
    state.SpinsRequired = 5;
    state.JackpotMultiplier = 3;
    wheel.UpdateData(state);
    wheel.OpenFreeWheel();
    Run(25, frame);
    Press(true);
    for (int i = chance.Below(5), by = chance.Below(61) - 30; i > 0; --i) {
      Input::Instance().PointerMove(0, Input::Instance().position() + glm::vec2(0, by));
      Run(1, frame);
    }
    Press(false);
    Object& prize = Popup("SpinningWheel/Frame/RewardHolder");
    for (int i = 0; i < 600 && !prize.Active(); ++i) Run(1, frame);
    ASSERT_EQ(OnTheLine(), Booked() - before) << spin;
    for (int i = 0; i < 400 && Popup("SpinningWheel").activeSelf(); ++i) Run(1, frame);
    ASSERT_EQ(player.chips(), Booked()) << spin;
  }
}

TEST_F(RewardsEvening, NothingIsLostAndNothingComesTwice) {
  RandomSource chance(11);
  for (int round = 0; round < 300; ++round) {
    loses = chance.Below(3) == 0 ? 1 + chance.Below(2) : 0;
    delay = chance.Below(4) == 0 ? chance.Below(40) : 0;
    const bool isLost = loses > 0;
    const int action = chance.Below(4);
    if (action == 0) {
      Lay(R"({"bonusSpin":{"endTime":0}})");
      wheel.OpenFreeWheel();
    } else if (action == 1) {
      Lay(R"({"items":{"703":1}})");
      ShopController::Instance().AddItemToInventory(
          703);  // as often as the server says, which is once
      const auto chest = MakeShared<ChestRewardAnimationData>();
      chest->itemId = 703;
      chest->chestType = "royal_chest_12";
      chest->dropChest = chance.Below(2);
      PopupManager::Instance().AddToQueue(Popups::CHEST_ANIMATION_REWARD, chest, true);
    } else if (action == 2) {
      Lay(R"({"bonusCollect":{"endTime":0}})");
      player.bonusEndTime = 0;
      CollectBonusController::Instance().Collect({0.5, 0.5, 0});
    } else {
      Lay(R"({"claims":{"SEND_EMAIL_REWARD":null}})");
      FreeCurrencyController::Instance().OneTimeOfferClicked("SEND_EMAIL_REWARD", {0.5, 0.5, 0});
      world.Focus(false);
      world.Focus(true);
    }
    Run(chance.Below(60));
    if (chance.Below(2)) PopupManager::Instance().CloseLatestPopup();
    // Some go on to the end, with taps; what hangs would fail here.
    for (int i = 0; i < 60 && (Popup("SpinningWheel").activeSelf() ||
                               Popup("ChestAnimationReward").activeSelf());
         ++i) {
      Press(true);
      Press(false);
      Run(30);
    }
    loses = delay = 0;
    PopupManager::Instance().CloseAllPopups();
    Run(20 * 20, 1.0 / 20);
    // Only an answer that never came is left for the next login.
    ASSERT_LE(player.chips(), Booked()) << round;
    if (isLost) TakeWhatIsBooked();
    ASSERT_EQ(Here(), There()) << round << ": " << action;
  }
}

TEST(FitToWheel, MakesTwelveCellsWithThePrizeAmongThem) {
  using List = std::vector<int64_t>;
  const struct {
    List prizes;
    int64_t won;
    List cells;
  } cases[] = {
      {{500, 200, 1000, 200, 5000, 300, 800, 400, 600},
       800,
       {500, 200, 1000, 200, 5000, 300, 800, 400, 600, 200, 200, 200}},
      {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15},
       3,
       {3, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15}},
      {{7}, 7, List(12, 7)},
      {{7}, 9, List(12, 9)},
      {List(14, 5), 5, List(12, 5)},
      {{}, 5, {}},
      {{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}, 99, {1, 2, 3, 4, 5, 6, 99, 8, 9, 10, 11, 12}},
  };
  for (const auto& one : cases) EXPECT_EQ(FitToWheel(one.prizes, one.won), one.cells);
}
