#include <fmt/format.h>

#include <optional>

#include "engine/drawing/screen.h"
#include "engine/scene/tween_count.h"
#include "localserver/player.h"
#include "localserver/teams.h"
#include "net/connection_manager.h"
#include "teams/team_client.h"
#include "ui/popups/popup_manager.h"

class TeamMainPopup;
class TeamProfile;

namespace {
/// A client and the local server in one process. The client can be restarted.
class TeamEvening : public testing::Test {
 protected:
  TeamEvening() {
    server.backend.Change(Json::Parse(
        R"({"needsTutorial":false,"level":30,"chips":2000000,"gold":500,"answerSeconds":2})"));
    Start();
  }
  void Start() {
    client.reset();
    client.emplace(server.backend.address, "ann", [this] { return server.MakeHttp(); });
    GetReady();
  }
  void Run(double seconds) {
    constexpr double frame = 0.2;
    ConnectionManager::Instance().ResetTokenExpiringTime();  // the token must not expire
    for (; seconds > 0; seconds -= frame) {
      server.Step(frame);
      client->world.Frame(frame);
    }
  }
  void GetReady() {
    for (int i = 0; i < 600 && !client->IsReady(); ++i) Run(0.2);
    ASSERT_TRUE(client->IsReady());
  }
  void ChangeServer(const std::string& change) { server.backend.Change(Json::Parse(change)); }
  int64_t Id() const { return client->player.userId; }

  /// Returns the client's data: the player's team, chips, gold, rank and points for the challenge,
  /// and all members with their ranks.
  std::string ClientState() {
    const TeamController& teams = client->teams;
    std::string text = fmt::format("team {}, {} chips, {} gold", teams.MyTeamId,
                                   client->player.chips(), client->player.gold());
    if (!teams.GetMyTeam()) return text;
    const TeamMemberData* own = teams.GetMyTeam()->Member(Id());
    text += fmt::format(", rank {}, {} points:", teams.MyTeamRank, own ? own->Contributed : -1);
    std::map<int64_t, int> ranks;
    for (const TeamMemberData& one : teams.GetMyTeam()->TeamMembers)
      ranks[one.UserId] = one.MemberRank;
    for (const auto& [id, rank] : ranks) text += fmt::format(" {}/{}", id, rank);
    return text;
  }
  /// Returns the server's data in the same format.
  std::string ServerState() {
    Backend& backend = server.backend;
    const Player player = backend.PlayerOf(Id());
    const int64_t teamId = TeamIdOf(backend, Id());
    std::string text =
        fmt::format("team {}, {} chips, {} gold", teamId, player.chips(), player.gold());
    if (teamId <= 0) return text;
    text +=
        fmt::format(", rank {}, {} points:", RankIn(backend, Id()), ContributionOf(backend, Id()));
    std::map<int64_t, int> ranks;
    for (const int64_t one : MembersOf(backend, teamId)) ranks[one] = RankIn(backend, one);
    for (const auto& [id, rank] : ranks) text += fmt::format(" {}/{}", id, rank);
    return text;
  }
  /// Opens all chests that the team's challenge offers.
  void OpenChests() {
    PopupManager::Instance().Open(popupOf<TeamMainPopup>);
    Run(0.5);
    for (int tries = 0; tries < 4 && client->FindVisible("OpenChestButton"); ++tries) {
      client->Press("OpenChestButton");
      Run(0.5);
      for (int i = 0; i < 40 && client->FindVisible("ChestAnimationReward"); ++i) {
        const glm::vec2 middle(Screen::Current().width() / 2, Screen::Current().height() / 2);
        Input::Instance().PointerDown(0, middle);
        Run(0.2);
        Input::Instance().PointerUp(0, middle);
        Run(0.4);
      }
    }
  }

  InnerServer server;
  std::optional<TeamClient> client;
};
}  // namespace

TEST_F(TeamEvening, ClientAndServerAgreeAfterRandomSteps) {
  RandomSource chance(7);
  std::string steps;
  const auto member = [&] {
    const Shared<TeamData>& team = client->teams.GetMyTeam();
    if (!team || team->TeamMembers.empty()) return int64_t(0);
    return team->TeamMembers[size_t(chance.Below(int(team->TeamMembers.size())))].UserId;
  };
  using Step = std::pair<const char*, std::function<void()>>;
  const Step all[] = {
      {"found",
       [&] {
         TeamData form;
         form.Type = TeamData::TeamType(chance.Below(3));
         form.AvatarImageId = 3;
         client->social.CreateTeam(fmt::format("Owls {}", chance.Below(20)), form);
       }},
      {"join", [&] { client->social.JoinTeam(1 + chance.Below(14)); }},
      {"apply", [&] { client->social.ApplyForTeam(1 + chance.Below(14)); }},
      {"leave", [&] { client->social.LeaveTeam(); }},
      {"rank", [&] { client->social.ChangePlayerRank(member(), chance.Below(4)); }},
      {"kick", [&] { client->social.KickPlayer(member()); }},
      {"hand",
       [&] {
         const Player player = server.backend.PlayerOf(Id());
         for (int i = 0; i < 5; ++i) RecordAction(server.backend, player, "hands_won", 1);
         client->social.UpdateChallengeContribution();
       }},
      {"night", [&] { server.backend.SetNow(server.backend.Now() + 3 * 3600); }},
      {"challenge",
       [&] {
         server.backend.SetNow(server.backend.Now() + 3 * 3600);
         ChangeServer(
             R"({"teamChallenge":{"secondsLeft":3,"progress":30,"targets":[10,20,300,400]}})");
       }},
      {"claim", [&] { OpenChests(); }},
      {"cut", [&] { ChangeServer(R"({"cutLinks":true})"); }},
      {"start", [&] { Start(); }},
  };
  for (int step = 0; step < 100; ++step) {
    const auto& [name, act] = all[chance.Below(chance.Below(4) == 0 ? 12 : 11)];
    steps = fmt::format("{} {}", steps.substr(steps.size() > 60 ? steps.size() - 60 : 0), name);
    act();
    if (chance.Below(6) == 0) {  // the answer is lost together with the link
      steps += "+lost";
      server.isAway = true;
      server.Step(0.1);
      server.isAway = false;
      ChangeServer(R"({"cutLinks":true})");
    }
    Run(0.1 * chance.Below(30));
    // Several chests may open in a row.
    for (int i = 0; i < 5; ++i) PopupManager::Instance().CloseAllPopups();
    GetReady();
    for (int i = 0; i < 100 && ClientState() != ServerState(); ++i) Run(0.2);
    ASSERT_EQ(ClientState(), ServerState()) << step << ":" << steps;
  }
}

TEST_F(TeamEvening, DoesNotLeakOverReconnectsAndOpenings) {
  TeamData form;  // closed, so that nobody else joins and writes
  form.Type = TeamData::TeamType::CLOSED;
  client->social.CreateTeam("Owls", form);
  Run(2);
  const int64_t teamId = client->teams.MyTeamId;
  for (int i = 0; i < 60; ++i) Say(server.backend, teamId, Id(), "Evening, all");
  Run(1);
  const auto count = [&] {
    long objects = 0;
    client->world.root().ForEach([&](const Object&) { ++objects; });
    return fmt::format("{} objects, {} subscriptions, {} tweens", objects, Subscriptions::count,
                       CountTweens());
  };
  std::string second;
  for (int round = 1; round <= 50; ++round) {
    for (const auto& [popup, argument] :
         {std::pair(std::string(popupOf<TeamMainPopup>), Value()),
          std::pair(std::string(popupOf<TeamProfile>), Value(teamId))}) {
      PopupManager::Instance().Open(popup, argument);
      Run(0.5);
      ASSERT_TRUE(PopupManager::Instance().CheckIfPopupOpen(popup)) << round;
      PopupManager::Instance().ClosePopup(popup);
      Run(0.5);
    }
    ChangeServer(R"({"cutLinks":true})");
    Run(0.2);
    GetReady();
    Run(1);
    if (round == 2) second = count();
  }
  EXPECT_EQ(count(), second);
}
