// Compares the frames of a poker table with its hidden dialogues to those without them. With a
// folder as argument, it saves pictures of every dialogue in every state instead.

#include <fmt/format.h>

#include <filesystem>
#include <fstream>

#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "engine/input/touch.h"
#include "engine/network/http.h"
#include "engine/scene/template.h"
#include "engine/text/language.h"
#include "localserver/files.h"
#include "measure.h"
#include "net/big_win_service.h"
#include "net/external_communicator.h"
#include "net/time_manager.h"
#include "net/user_game_info.h"
#include "poker/lobby/buy_in_offer.h"
#include "poker/lobby/table_dialogues.h"
#include "poker/table/poker_controller.h"
#include "poker/table/poker_games_controller.h"
#include "poker/table/room_records.h"
#include "poker/view/general_ui_manager.h"
#include "poker/view/poker_gui_manager.h"
#include "poker/view/poker_view_component.h"
#include "profile/badge_controller.h"
#include "start_bench.h"
#include "ui/popups/popup_arguments.h"
#include "ui/popups/popup_manager.h"
#include "world/player_navigation_controller.h"
#include "world/table_start.h"

namespace {
constexpr double maxDialogueRatio = 1.05;
constexpr int rounds = 15, frames = 60;

/// A player in the world of the local server, who sits at a table of "The Kettle" with four others.
struct TableScene {
  explicit TableScene(int lines) : screen(lines * 16 / 9, lines) {
    player.userId = 1001;
    player.SetLevel(60);
    player.SetChips(60'000);
    player.SetGold(25);
    navigation.SetData(MakeShared<NavData>(ReadServerJson("world.json")));
    const Json badges = ReadServerJson("seed/poker.json")["gameData"]["badgeList"];
    for (const Json& badge : badges.items()) BadgeController::Instance().addBadgeToConfig(badge);
  }
  ~TableScene() { world.Quit(); }

  GeneralUIManager& Open() {
    games.StartPokerGame({.uid = "r0a1l0"});
    PokerController& table = *games.GetGame(1);
    for (int seat = 0; seat < 5; ++seat) {
      PokerPlayer guest;
      guest.seatIndex = seat;
      guest.userId = guest.playerDsvId = seat == 2 ? player.userId : seat + 1;
      guest.playerNickname = fmt::format("Guest {}", seat);
      guest.chips = 1500;
      table.OnUserJoined(guest);
    }
    Object& all = *table.view->object().FindNearest("SelectBuyinDialog")->parent();
    for (const auto& dialogue : all.children()) dialogue->SetActive(false);
    Run(2);
    return *table.view->GUIManager->generalUIManager;
  }
  void Run(double seconds) {
    for (double time = 0; time < seconds; time += 1.0 / 60) world.Frame(1.0 / 60);
  }
  Ref<Location> Saloon(const char* uid) const { return navigation.GetLocationByUid(uid); }

  MemoryScreen screen;
  World world;
  FakeHttp http;
  UserGameInfo& player = UserGameInfo::Instance();
  PlayerNavigationController& navigation = PlayerNavigationController::Instance();
  PokerGamesController& games = PokerGamesController::Instance();
};

bool Measure(int lines) {
  TableScene scene(lines);
  Object& mover = scene.world.root().AddObject("Mover");  // so that a table at rest is drawn, too
  mover.SetLayer(Layer::Table);
  mover.Add<SpriteRenderer>().picture = "star";
  const auto frame = [&] {
    mover.pose.position.x = mover.pose.position.x > 0 ? -0.02f : 0.02f;
    scene.world.Frame(1.0 / 60);
    scene.screen.Draw();
  };
  const auto frameOften = [&] {
    std::vector<double> times;
    while (times.size() < frames) times.push_back(Milliseconds(frame));
    return Median(times);
  };
  std::vector<double> with, without, ratios;
  for (int round = 0; round < rounds; ++round) {
    const GeneralUIManager& hud = scene.Open();
    with.push_back(frameOften());
    hud.object().FindNearest("SelectBuyinDialog")->parent()->Destroy();
    scene.Run(0.1);
    without.push_back(frameOften());
    ratios.push_back(with.back() / without.back());
    scene.games.DestroyGame(1);
    scene.Run(0.1);
  }
  const double ratio = Median(ratios);
  fmt::print(
      "{} lines: {:.2f} ms a frame with hidden dialogues, {:.2f} without: {:.3f} times (at most "
      "{})\n",
      lines, Median(with), Median(without), ratio, maxDialogueRatio);
  return ratio <= maxDialogueRatio;
}

// Pictures.

struct Pictures : TableScene {
  Pictures(const std::string& to, const std::string& language, int lines)
      : TableScene(lines), folder(fmt::format("{}/{}-{}", to, language, lines)) {
    std::filesystem::create_directories(folder);
    SetLanguage(language);
    CreatePopups(
        {"popups/ExitSaloonPopup", "popups/SaloonSelectPopup", "popups/BigWinCoolDownPopup",
         "popups/UnlockedFeaturePopup", "popups/SaloonClosedPopup", "popups/ConfirmJoinGame"},
        CreateRoot(Layer::TopBar).root.object());
    PopupManager::Instance().Init();
  }
  void Save(const std::string& name, double seconds = 0.8) {
    Run(seconds);
    screen.Draw();
    screen.Draw();  // texts are sharp from the second time on
    std::ofstream(folder + "/" + name + ".png", std::ios::binary) << screen.Capture()->Png();
  }
  void HideAll() {
    Object& all = *hud.object().FindNearest("SelectBuyinDialog")->parent();
    for (const auto& dialogue : all.children()) dialogue->SetActive(false);
    PopupManager::Instance().CloseAllPopups();
    Run(0.5);
  }

  void BuyIns() {
    const auto show = [&](const char* name, const char* uid, int64_t chips, bool again) {
      player.SetChips(chips);
      hud.OpenSelectBuyinPopup(BuyInOffer(*Saloon(uid), again));
      Save(name);
    };
    show("buyin-open", "r0a1l0", 60'000, false);
    show("buyin-poor", "r0a1l0", 50, false);
    show("buyin-again", "r0a1l0", 60'000, true);
    show("buyin-again-poor", "r0a1l0", 50, true);
    show("buyin-fixed", "r0a2l3", 60'000, false);
    show("buyin-fixed-again", "r0a2l3", 60'000, true);
    HideAll();
  }
  void Saloons() {
    const std::pair<const char*, const char*> kinds[] = {{"cash", "r0a2l3"},
                                                         {"headsup", "r0a2l2"},
                                                         {"royal", "r0a3l1"},
                                                         {"push", "r0a3l2"},
                                                         {"bigwin", "r0a2l1"}};
    for (const auto& [kind, uid] : kinds) {
      const Ref<Location> saloon = Saloon(uid);
      const auto show = [&](const char* state) {
        hud.OpenSaloonInfoPopup(saloon);
        Save(fmt::format("{}-{}", kind, state));
      };
      player.SetLevel(1);
      saloon->SetAccessFlag(Location::ACCESS_FLAG::NO_ACCESS);
      show("locked");
      navigation.setPlayerStates(Json::Parse(
          fmt::format(R"([{{"locationId":{},"state":"MAINTENANCE"}}])", saloon->saloonId())));
      show("closed");
      navigation.setPlayerStates(Json::List());
      player.SetLevel(60);
      show("open");
      HideAll();
    }
    const double now = TimeManager::Instance().getUnixTimeSeconds();
    for (const auto& [state, start, stack] : {std::tuple("before", now + 500, 0),
                                              {"running", now - 60, 0},
                                              {"entered", now - 60, 4200}}) {
      ExternalCommunicator::Instance().bigWinService().OnBigWinListReceived(Json::Parse(fmt::format(
          R"({{"bigwinEventList":[{{"bigwinEventId":1,"locationId":17,"startTime":{},"duration":7200,)"
          R"("cooldownSkipPrice":4,"allowedHats":5,"currentStack":{}}}]}})",
          int64_t(start), stack)));
      hud.OpenSaloonInfoPopup(Saloon("r0a2l1"));
      Save(fmt::format("bigwin-{}", state));
    }
    Run(1);  // until the table has the new list
    hud.object().FindNearest("LearnMoreButton")->Get<TouchArea>()->OnClick();
    Save("bigwin-rules");
    HideAll();
  }
  void SitNGos() {
    const Ref<Location> saloon = Saloon("r0a1l3");
    player.SetLevel(1);
    const Ref<Location> locked = Saloon("r1a0l1");
    locked->SetAccessFlag(Location::ACCESS_FLAG::NO_ACCESS);
    hud.OpenSitNGoPopup(nullptr, locked);
    Save("sitngo-locked");
    player.SetLevel(60);
    hud.OpenSitNGoPopup(nullptr, saloon);
    Save("sitngo-lobby");
    hud.object().FindNearest("InfoButton")->Get<TouchArea>()->OnClick();
    hud.object().FindNearest("SitNGoPopup")->FindNearest("InfoPopup")->SetActive(true);
    Save("sitngo-info");
    for (const int place : {0, 1, 2, 4}) {
      SitNGoResultData result;
      result.place = place;
      result.badgeProgressionMade = true;
      hud.OpenSitNGoPopup(&result, saloon);
      if (place == 0) Save("sitngo-badge", 1.5);
      hud.object().FindNearest("BadgeWonPopup")->SetActive(false);
      Save(fmt::format("sitngo-place{}", place + 1));
    }
    player.badges = Json::Parse(R"({"HORSE_SHOE":5,"PAIR_BOOTS":5,"BIG_BULL":5,"LUCKY_CLUBS":5})");
    hud.OpenSitNGoPopup(nullptr, saloon);
    Save("sitngo-all");
    HideAll();
  }
  void SpinAndPlays() {
    const Ref<Location> saloon = Saloon("r1l0");
    const std::tuple<const char*, int64_t, int> states[] = {
        {"lobby", -1, -1}, {"won", 3000, 0}, {"lost", 0, 1}};
    for (const auto& [state, prize, place] : states) {
      hud.OpenSpinAndPlayPopup(saloon, prize, place);
      Save(fmt::format("spin-{}", state));
    }
    HideAll();
    SpinAndPlaySpinData wheel;
    wheel.prize = 3000;
    wheel.prizes = {{100'000, 100, 1}, {3000, 3, 300}, {2000, 2, 290}, {1000, 1, 409}};
    hud.ShowSpinningWheel(wheel);
    Save("wheel-turning", 1.5);
    Save("wheel-stands", 3.2);
    Save("wheel-prize", 2);
    hud.ShowWinnerPrize(wheel);
    Save("wheel-winner", 1.4);
    Save("wheel-winner-later", 2);
    HideAll();
  }
  void Waitings() {
    for (const int slots : {2, 5}) {
      hud.ShowSitNGoWaitingDialogue(240, slots, slots == 5);
      for (int seat = 0; seat < slots - 1; ++seat) {
        PokerPlayer guest;
        guest.seatIndex = seat;
        guest.playerNickname = seat ? "Bartholomew the Great" : "Ines";
        guest.playerHatId = 104 + seat;
        hud.SitNgoWaitingDialogPlayerJoined(guest);
      }
      Save(fmt::format("waiting-{}", slots), 3);
      HideAll();
    }
  }
  void Queued() {
    const auto show = [&](const char* name, const char* popup, const Value& argument) {
      PopupManager::Instance().Open(popup, argument);
      Save(name);
      HideAll();
    };
    const Ref<Location> cash = Saloon("r0a1l0");
    show("exit-winnings", "ExitSaloonPopup", ExitSaloonArguments{.money = 1500, .saloon = cash});
    show("exit", "ExitSaloonPopup", ExitSaloonArguments{.saloon = cash});
    for (const char* uid : {"r0a2l1", "r0a2l2", "r0a1l3", "r0l0", "r2l0"})
      show(fmt::format("exit-{}", uid).c_str(), "ExitSaloonPopup",
           ExitSaloonArguments{.saloon = Saloon(uid)});
    for (const int area : {1, 3})
      show(fmt::format("picker-{}", area).c_str(), "SaloonSelectPopup",
           SaloonSelectArguments{.viewId = 2, .saloons = navigation.GetLocationsByAreaId(area)});
    show("cooldown", "BigWinCoolDownPopup",
         BigWinCoolDownArguments{.seconds = 600, .price = 4, .bigWinId = 1});
    for (const char* uid : {"r0a1l2", "r0a1l3", "r0a2l1", "r0a2l2", "r0a3l1"})
      show(fmt::format("unlocked-{}", uid).c_str(), "UnlockedFeaturePopup", Saloon(uid));
    show("closed", "SaloonClosedPopup", {});
    show("join", "ConfirmJoinGame", "confirmjoingame_too_many_saloon");
  }

  std::string folder;
  GeneralUIManager& hud = Open();
};
}  // namespace

int main(int count, char** arguments) {
  StartBench();
  if (count < 2) {
    const bool small = Measure(720), large = Measure(1080);
    return !(small && large);
  }
  for (const char* language : {"EN", "DE"})
    for (const int lines : {720, 1080}) {
      Pictures pictures(arguments[1], language, lines);
      pictures.BuyIns();
      pictures.Saloons();
      pictures.SitNGos();
      pictures.SpinAndPlays();
      pictures.Waitings();
      pictures.Queued();
    }
}
