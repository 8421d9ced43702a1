// Compares opening the leaderboards, and changing the board, to merely making their rows and
// buttons. Also compares a table's frame with all these screens hidden to one without them.

#include <fmt/format.h>

#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "engine/input/button.h"
#include "engine/network/http.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "measure.h"
#include "net/connection_manager.h"
#include "net/external_communicator.h"
#include "platform/reachability.h"
#include "poker/table/poker_event_handler.h"
#include "poker/table/poker_player.h"
#include "poker/view/characters_manager.h"
#include "poker/view/player_info_manager.h"
#include "poker/view/poker_positions.h"
#include "progress/leaderboard_controller.h"
#include "ui/popups/popup_base.h"

namespace {
constexpr int areas = 12, boards = 2, rows = 50, rounds = 9, seats = 8;
constexpr double maxOpeningRatio = 3, maxChangeRatio = 1, maxFrameRatio = 1.05;

Json Boards() {
  Json players = Json::List(), types = Json::List(), categories = Json::List();
  for (int rank = 1; rank <= rows; ++rank)
    players.Append(Json::Object(
        {{"userId", 900000 + rank}, {"rank", rank}, {"name", "Ann"}, {"score", 90000 / rank}}));
  for (int i = 0; i < boards; ++i)
    types.Append(Json::Object({{"resetTime", 9'999'999'999}, {"players", players}}));
  for (int area = 1; area <= areas; ++area)
    categories.Append(Json::Object({{"areaId", area}, {"gameTypes", types}}));
  return categories;
}
void Prepare() {
  Files::SetFolder("");
  Store::Reopen();
}

struct BoardTimes {
  double making, opening, change;
};
BoardTimes TimeBoards() {
  Prepare();
  World world;
  FakeHttp http;
  Object& root = CreateRoot(Layer::TopBar).root.object();
  const auto frame = [&] { world.Frame(1.0 / 60); };
  Reachability::Instance().SetAddress("http://127.0.0.1/check.txt");
  Reachability::Instance().VerifyNow();
  ExternalCommunicator::Instance().SetApiUrl("http://127.0.0.1/api/");
  ConnectionManager::Instance().tokenIsSet = true;
  ConnectionManager::Instance().ResetTokenExpiringTime();
  const int call = LeaderboardController::Instance().GetServerData();
  const Json answer =
      Json::Object({{"cmd", "getLeaderboards"}, {"cmdId", call}, {"leaderBoard", Boards()}});
  const std::string body =
      Json::Object({{"data", Json::Object({{"responseList", Json::List({answer})}})}}).Print();
  for (int i = 0; i < 20; ++i, frame())
    while (!http.open.empty())
      http.Answer(200, http.open[0]->request.url.ends_with("check.txt") ? "reachable" : body);
  auto& menu = Instantiate("popups/LeaderboardMenu", root, Start::Hidden).Require<PopupBase>();

  Object& alone = root.AddObject("Alone");
  const double making = Milliseconds([&] {
    for (int i = 0; i < rows; ++i) AddChild("parts/leaderboard_row", alone);
    for (int i = 0; i < areas + boards; ++i) AddChild("parts/board_button", alone);
    frame();
  });
  alone.Destroy();
  frame();
  const double opening = Milliseconds([&] {
    menu.object().SetActive(true);
    menu.CustomStart({});
    frame();
  });
  if (!menu.object().FindNearest(fmt::format("Rank: {}", rows)))
    throw std::runtime_error("no rows");
  const double change = Milliseconds([&] {
    menu.object().FindNearest("Type: 1")->Require<Button>().OnClick();
    frame();
  });
  return {making, opening, change};
}

double FrameOfTable(bool withScreens) {
  Prepare();
  MemoryScreen memory(1280, 720);
  World world;
  FakeHttp http;
  Object& table = world.root().AddObject("Table");
  table.SetLayer(Layer::Table);
  PokerEventHandler::Instance().AddPokerEvents(table.id(), 1);
  PokerPositionManager::Instance().init(seats, table);
  Instantiate("ex_assets/SaloonBackdrops/r1_backdrop", table);
  auto& figures =
      Instantiate("pokerroom/managers/Manager - Characters", table).Require<CharactersManager>();
  figures.InitCharacters();
  figures.ShowDealer();
  Object& hud = table.AddObject("HUD");
  hud.SetLayer(Layer::TableHud);
  hud.Add<UIRoot>();
  hud.Add<Panel>();
  auto& boxes = AddChild("parts/player_boxes", hud).Require<PlayerInfoManager>();
  for (int seat = 0; seat < seats; ++seat) {
    PokerPlayer player;
    player.playerNickname = "Ann";
    player.playerDsvId = seat + 1;
    player.chips = 22'100 * (seat + 1);
    figures.ShowCharacter(seat, "female", 101 + seat, 501 + seat, -1);
    boxes.ShowInfo(seat, player, seat == 0);
  }
  Object& root = CreateRoot(Layer::TopBar).root.object();
  if (withScreens) {
    for (const char* popup :
         {"AchievementMenu", "EnterNamePopup", "InventoryMenu", "ProfileMenu", "HatSelectionPopup",
          "LeaderboardMenu", "LeaderboardBwPopup", "LeaderboardResultsPopup"})
      Instantiate(fmt::format("popups/{}", popup), root, Start::Hidden);
    Instantiate("parts/challenge_popup", root);
    Instantiate("achievement_banner", root).pose.position.x = 1280;
    Instantiate("status_effect", root);
  }
  std::vector<double> times;
  for (int i = 0; i < 200; ++i)
    times.push_back(Milliseconds([&] {
      world.Frame(1.0 / 60);
      memory.Draw();
    }));
  return Median(times);
}
}  // namespace

int main() {
  SetLogSink([](LogLevel, std::string_view) {});
  std::vector<double> opening, change, frame;
  for (int round = 0; round < rounds; ++round) {
    const BoardTimes times = TimeBoards();
    opening.push_back(times.opening / times.making);
    change.push_back(times.change / times.making);
    const double without = FrameOfTable(false);
    frame.push_back(FrameOfTable(true) / without);
  }
  fmt::print(
      "beside making {} rows and {} buttons: the first opening {:.2f} (at most {}), another board "
      "{:.2f} (at most {})\na table's frame with the screens hidden {:.3f} (at most {})\n",
      rows, areas + boards, Median(opening), maxOpeningRatio, Median(change), maxChangeRatio,
      Median(frame), maxFrameRatio);
  return Median(opening) > maxOpeningRatio || Median(change) > maxChangeRatio ||
         Median(frame) > maxFrameRatio;
}
