#include <fmt/format.h>

#include <cstdlib>

#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/input/text_field.h"
#include "localserver/achievements.h"
#include "localserver/challenges.h"
#include "localserver/player.h"
#include "progress/achievement_menu.h"
#include "progress/achievements_controller.h"
#include "progress/challenge_popup.h"
#include "progress/leaderboard_service.h"
#include "progress/room_rig.h"
#include "world/area.h"
#include "world/player_navigation_controller.h"
#include "world/region.h"

namespace {
class RandomPlayTest : public testing::Test {
 protected:
  RandomPlayTest() {
    server.Change(Json::Parse(
        R"({"needsTutorial":false,"user":{"level":60,"gold":300},"items":{"101":1,"102":1,"103":1,"502":1,"61":1}})"));
    Start();
  }
  void Start() {
    client.reset();
    client.emplace(server,
                   std::vector<std::string>{"popups/AchievementMenu", "popups/EnterNamePopup",
                                            "notices/BadUserNamePopup", "popups/InventoryMenu",
                                            "popups/ChestAnimationReward",
                                            "popups/NotEnoughVirtualCurrencyPopup"});
    challengePopup = Instantiate("parts/challenge_popup", client->holder);
  }
  Player player() { return server.PlayerOf(client->player.userId); }

  void DoRandomAction(RandomSource& chance) {
    constexpr const char* actions[] = {"hands_played",    "hands_won",    "hands_won_allin",
                                       "hands_won_flush", "sitngo_place", "blackjack_won",
                                       "bigwin_entered"};
    constexpr const char* names[] = {"Cassidy", "Juniper", "Ann",
                                     "Bea",     "Cleo",    "a very long name"};
    switch (chance.Below(6)) {
      case 0:
        for (int i = 1 + chance.Below(12); i > 0; --i)
          RecordAction(server, player(), actions[chance.Below(int(std::size(actions)))], 1, 12);
        // Any answer reports the progress.
        client->rest.Get<LeaderboardService>().GetLeaderboardData();
        return;
      case 1:
        client->Open<AchievementDialogueContainerComponent>("AchievementMenu")
            .ClaimAchievement(1 + chance.Below(16));
        return;
      case 2:
        client->Open<PopupBase>("EnterNamePopup", true)
            .object()
            .Require<TextField>()
            .SetValue(names[chance.Below(int(std::size(names)))]);
        return PressFirstVisible(client->holder, {"FreeNameChangeButton", "PaidNameChangeButton"});
      case 3:
        return Dress(chance);
      case 4:
        return VisitChallenge(chance);
      default:
        Start();
    }
  }
  void Dress(RandomSource& chance) {
    client->Open<PopupBase>("InventoryMenu");
    const char* things[] = {"Item: rancher", "GenderButton", "NoPin", "Item: noon_straw"};
    for (const char* thing : things)
      if (chance.Below(2) && client->holder.FindNearest(thing)) client->Press(thing);
    client->Press("ButtonApply");
  }
  /// Adds a game to the challenge, then buys a challenge or opens a chest.
  void VisitChallenge(RandomSource& chance) {
    CountChallengeGame(server, player(), chance.Below(3) > 0);
    const auto gauntlet = PlayerNavigationController::Instance().GetLocationBySaloonId(60);
    ChallengeController::Instance().OpenChallengeSelect(gauntlet);
    client->Run(client->delay + 5);
    PressFirstVisible(*challengePopup, {"StartButton", "ClaimButton"});
  }
  static void PressFirstVisible(const Object& place, std::initializer_list<const char*> buttons) {
    for (const char* name : buttons)
      if (const auto button = place.FindNearest(name); button->Active())
        return button->Require<Button>().OnClick();
  }
  /// Waits for all answers, opens a chest to its end and closes all popups.
  void FinishAndCloseAll() {
    client->Run(client->delay + 10);
    client->answersToLose = client->delay = 0;
    const glm::vec2 middle(float(Screen::Current().width()) / 2,
                           float(Screen::Current().height()) / 2);
    for (int i = 0; i < 40 && client->holder.FindNearest("ChestAnimationReward")->Active(); ++i) {
      Input::Instance().PointerDown(0, middle);
      client->Run(1);
      Input::Instance().PointerUp(0, middle);
      client->Run(15, 1.0 / 20);
    }
    PopupManager::Instance().CloseAllPopups();
    client->Run(20, 1.0 / 20);
  }

  std::string ClientState() {
    const UserGameInfo& player = client->player;
    std::string text = fmt::format("{} {} {} {} {} {} {} {}", player.chips(), player.gold(),
                                   player.xp(), player.nickname, player.gender, player.hatId(),
                                   player.shirtId(), player.buttonId());
    for (const int64_t id : ids)
      text += fmt::format(" {}", ShopController::Instance().GetInventoryAmount(id));
    std::map<int64_t, std::string> all;
    for (const auto& one : AchievementsController::Instance().getAchievementData())
      all[one->achievementId] =
          fmt::format(" {}:{}/{}{}", one->achievementId, one->progress, one->currentLevel().target,
                      one->currentLevel().claimed ? "*" : "");
    for (const auto& [id, achievement] : all) text += achievement;
    return text;
  }
  std::string ServerState() {
    const Player own = player();
    const Json looks = own.looks();
    std::string text = fmt::format("{} {} {} {} {} {} {} {}", own.chips(), own.gold(), own.xp(),
                                   own.nickname(), own.gender(), looks.Get<int64_t>("hatId"),
                                   looks.Get<int64_t>("shirtId"), looks.Get<int64_t>("pinId"));
    for (const int64_t id : ids)
      text += fmt::format(" {}", own.items().Get<int64_t>(std::to_string(id)));
    const Json achievements = AchievementsOf(server, own);
    for (const Json& one : achievements.items()) {
      const Json level = one["levels"].at(0);
      text += fmt::format(" {}:{}/{}{}", one.Get<int64_t>("achievementId"),
                          one.Get<int64_t>("progress"), level.Get<int64_t>("target"),
                          level.Get<bool>("claimed") ? "*" : "");
    }
    return text;
  }

  Backend server;
  std::optional<RoomRig> client;
  Ref<Object> challengePopup;
  const std::vector<int64_t> ids{101, 102, 103, 120, 121, 122, 301, 502};
};
}  // namespace

// ROOM_STEPS sets the number of steps and with it the random sequence.
TEST_F(RandomPlayTest, ClientAndServerAgreeAfterEachAction) {
  const char* set = std::getenv("ROOM_STEPS");
  const int steps = set ? std::atoi(set) : 60;
  RandomSource chance{uint64_t(steps)};
  for (int step = 0; step < steps; ++step) {
    const bool isLost = chance.Below(8) == 0;
    client->answersToLose = isLost ? 1 : 0;
    client->delay = chance.Below(5) == 0 ? chance.Below(40) : 0;
    DoRandomAction(chance);
    FinishAndCloseAll();
    if (isLost) Start();  // the client learns what the lost call has done only at the next login
    ASSERT_EQ(ClientState(), ServerState()) << step;
  }
}
