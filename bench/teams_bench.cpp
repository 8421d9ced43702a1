// A team's chat. Compares opening it to making its rows, and a frame with 500 messages to what SDL
// needs to draw it.

#include <fmt/format.h>

#include "engine/drawing/painter.h"
#include "engine/drawing/screen.h"
#include "engine/input/scroll_view.h"
#include "engine/network/http.h"
#include "engine/network/realtime_link.h"
#include "engine/scene/camera.h"
#include "engine/scene/template.h"
#include "measure.h"
#include "net/user_game_info.h"
#include "start_bench.h"
#include "teams/social_layer_controller.h"
#include "teams/team_chat_rows.h"
#include "teams/team_controller.h"
#include "teams/team_main_popup.h"
#include "ui/popups/popup_manager.h"

namespace {
constexpr int rounds = 101, frames = 200, messages = 500;
constexpr double maxOpeningRatio = 2, maxWorkRatio = 1.0 / 3;

Json Messages(int from, int count) {
  Json all = Json::List();
  for (int i = from; i < from + count; ++i)
    all.Append(Json::Object({{"zMessageId", std::to_string(i)},
                             {"userId", 900 + i % 8},
                             {"nickname", fmt::format("Player {}", i % 8)},
                             {"message", fmt::format("Evening, all. Who plays hand {}?", i)},
                             {"timestamp", 1700000000 + i},
                             {"template", Json::Object({{"type", "chatMessage"}})}}));
  return all;
}
void Hear(FakeLink& link, const char* name, const Json& payload) {
  link.ReportMessage({.kind = Message::Kind::Response, .name = name, .parameters = payload});
}

/// A player whose team's room is about to send 40 messages.
struct Team {
  Team() {
    RealtimeLink::SetFactory([this] {
      const auto made = std::make_shared<FakeLink>();
      link = *made;
      return Shared<RealtimeLink>(made);
    });
    CreatePopups({"popups/TeamMainPopup"}, CreateRoot(Layer::TopBar).root.object());
    PopupManager::Instance().Init();
    UserGameInfo::Instance().userId = 7;
    TeamController::Instance().MyTeamId = 21;
    SocialLayerController& social = SocialLayerController::Instance();
    social.UpdateSocialServerStatus(
        -1, Json::Parse(R"({"socialServerStatus":{"dns":"10.0.0.3","status":"online"}})"));
    social.ConnectToSocialLayerServer();
    link->ReportConnected();
    link->ReportMessage({.kind = Message::Kind::LoggedIn});
    Hear(*link, "onServerJoined", Json::Object({{"userUpdateList", Json::List()}}));
    link->ReportMessage({.kind = Message::Kind::RoomJoined, .room = "21"});
    world.Frame(0.1);
  }
  void Enter() {
    Json members = Json::List();
    for (int id = 900; id < 908; ++id)
      members.Append(
          Json::Object({{"userId", id}, {"nickname", fmt::format("Player {}", id % 8)}}));
    Hear(*link, "initTeamData",
         Json::Object({{"teamData", Json::Object({{"teamId", 21}, {"members", members}})},
                       {"storedMessages", Messages(0, 40)}}));
    world.Frame(0.02);
  }
  void Open() {
    PopupManager::Instance().Open(popupOf<TeamMainPopup>);
    world.Frame(0.02);
  }
  World world;
  FakeHttp http;
  Ref<FakeLink> link;
};

/// The times of the first opening, which also makes the rows, of making only the rows, and of
/// opening it again.
struct Opening {
  double whole, rows, again;
};
Opening MeasureOpening() {
  Team team;
  team.Enter();
  Opening time{};
  time.whole = Milliseconds([&] { team.Open(); });
  const Ref<ChatObject> pattern = team.world.FindFirst<ChatObject>();
  PopupManager::Instance().ClosePopup(popupOf<TeamMainPopup>);
  for (int i = 0; i < 30; ++i) team.world.Frame(0.02);
  time.again = Milliseconds([&] { team.Open(); });
  PopupManager::Instance().ClosePopup(popupOf<TeamMainPopup>);
  for (int i = 0; i < 30; ++i) team.world.Frame(0.02);
  Object& list = CreateRoot(Layer::TopBar).root.object();
  const TeamController::Messages all = TeamController::Instance().GetChatMessageList();
  time.rows = Milliseconds([&] {
    for (const Shared<TeamChatMessageData>& message : all) {
      ChatObject& row = Copy(pattern->object(), list).Require<ChatObject>();
      row.Show(message);
      row.object().SetActive(true);
    }
    team.world.Frame(0.02);
  });
  return time;
}
}  // namespace

int main() {
  StartBench();
  MemoryScreen memory(1280, 720);
  std::vector<double> whole, rows, again, ratios;
  for (int i = 0; i < rounds; ++i) {
    const Opening time = MeasureOpening();
    whole.push_back(time.whole);
    rows.push_back(time.rows);
    again.push_back(time.again);
    ratios.push_back(time.whole / time.rows);  // both measured at the same moment
  }
  const double opening = Median(ratios);
  fmt::print("making 40 rows {:.2f} ms; opening the chat {:.2f} ms, ratio {:.2f} (at most {}); ",
             Median(rows), Median(whole), opening, maxOpeningRatio);
  fmt::print("opening it again {:.2f} ms\n", Median(again));

  Team team;
  team.Enter();
  team.Open();
  const Json more = Messages(40, messages - 40);
  for (const Json& message : more.items()) Hear(*team.link, "onChatUpdate", message);
  for (int i = 0; i < 60; ++i) team.world.Frame(1.0 / 60);
  const auto shown = team.world.FindAll<ChatObject>();
  if (TeamController::Instance().GetChatMessageList().size() != messages || shown.empty())
    return fmt::print("the messages didn't arrive\n"), 1;
  const Ref<ScrollView> view = shown[0]->object().GetAbove<ScrollView>();
  Canvas& canvas = memory.canvas();
  team.world.OnDraw.Add(&memory, [&] { DrawScene(canvas, team.world.root()); });
  std::vector<double> work, drawing;
  for (int i = 0; i < frames; ++i) {
    view->SetPosition(0.5 + 0.001 * (i % 50));
    work.push_back(Milliseconds([&] { team.world.Frame(1.0 / 60); }));
    drawing.push_back(Milliseconds([&] { canvas.Show(); }));
  }
  const double part = Median(work) / Median(drawing);
  fmt::print(
      "a frame of scrolling through {} messages: {:.2f} ms, SDL {:.2f} ms, ratio {:.2f} (at most "
      "{:.2f})\n",
      messages, Median(work), Median(drawing), part, maxWorkRatio);
  return opening > maxOpeningRatio || part > maxWorkRatio;
}
