#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include "localserver/sockets.h"
#include "teams/team_client.h"

// Two clients of one server, each in a process of its own. The first process also runs the server.

namespace {
constexpr double frame = 1.0 / 60;

/// A client that connects to the server over sockets and passes the name of each response about
/// teams to `onResponse`.
struct RemoteClient {
  RemoteClient(const std::string& address, const std::string& device,
               const std::function<void(const std::string& name)>& onResponse)
      : client(address, device, [] {
          RealtimeLink::SetFactory({});
          return std::make_unique<CurlHttp>();
        }) {
    client.social.OnTeamResponse.Add(&client, [=](const std::string& name, Json) {
      if (name != "pingPongResponds") onResponse(name);
    });
  }
  TeamClient client;
};

/// Searches for the team, applies to join it and stays until the player is kicked.
void PlayApplicant(const std::string& address, int output) {
  RemoteClient far(address, "bob", [=](const std::string& name) {
    const std::string line = name + " ";
    if (write(output, line.data(), line.size()) < 0) _exit(1);
  });
  TeamClient& bob = far.client;
  int64_t found = 0;
  bool hasAsked = false, wasIn = false;
  for (int i = 0; i < 3000 && !(wasIn && !bob.teams.IsInTeam()); ++i) {
    bob.world.Frame(frame);
    usleep(5000);
    wasIn |= bob.teams.IsInTeam();
    if (hasAsked || !bob.IsReady()) continue;
    hasAsked = true;
    ExternalCommunicator& rest = ExternalCommunicator::Instance();
    rest.WhenAnswered(rest.teamService().FindTeam("porch cats", 1, 1, 20, false), &bob,
                      [&](const Outcome& answer) {
                        if (answer.reply["teams"].size() == 0) return void(hasAsked = false);
                        found = answer.reply["teams"].at(0).Get<int64_t>("teamId");
                        bob.social.ApplyForTeam(found);
                      });
  }
  _exit(0);
}
}  // namespace

TEST(TwoClients, ReceiveTheirOwnUpdatesAtOnceAndNoOthers) {
  int addresses[2], heard[2];
  ASSERT_EQ(pipe(addresses) + pipe(heard), 0);
  const pid_t second = fork();
  if (second == 0) {
    close(addresses[1]);  // so that this process ends when the first one does
    char address[100] = "";
    if (read(addresses[0], address, sizeof address - 1) <= 0) _exit(1);
    PlayApplicant(address, heard[1]);
  }
  Backend backend;
  backend.Change(Json::Parse(R"({"needsTutorial":false,"gold":50})"));
  Sockets server(backend);
  close(heard[1]);

  std::string ann;  // the responses that the first client has received
  RemoteClient far(backend.address, "ann", [&](const std::string& name) { ann += name + " "; });
  TeamClient& client = far.client;
  const auto stepUntil = [&](const std::function<bool()>& condition, int frames = 3000) {
    for (int i = 0; i < frames && !condition(); ++i) {
      server.Step(frame, 5);
      client.world.Frame(frame);
    }
    return condition();
  };
  constexpr int atOnce = 60;
  ASSERT_TRUE(stepUntil([&] { return client.IsReady(); }));
  TeamData form;
  form.Type = TeamData::TeamType::INVITE_ONLY;
  client.social.CreateTeam("Porch Cats", form);
  // Wait for the team's data, because an earlier application would be part of it.
  ASSERT_TRUE(stepUntil([&] { return client.teams.IsInTeam(); }));
  ASSERT_GT(write(addresses[1], backend.address.data(), backend.address.size()), 0);
  const auto messages = [&] { return client.teams.GetChatMessageList(); };
  ASSERT_TRUE(stepUntil([&] { return !messages().empty(); })) << "the application has not arrived";
  const int64_t bob = messages()[0]->senderId;
  client.teams.HandleApplication(*messages()[0], true, {});
  const auto rank = [&] {
    const TeamMemberData* member = client.teams.GetMyTeam()->Member(bob);
    return member ? member->MemberRank : -1;
  };
  ASSERT_TRUE(stepUntil([&] { return rank() == 3; }, atOnce));
  ASSERT_TRUE(stepUntil([&] { return client.social.GetGameServerUser(bob); }));
  client.social.ChangePlayerRank(bob, 2);
  ASSERT_TRUE(stepUntil([&] { return rank() == 2; }, atOnce));
  client.social.KickPlayer(bob);
  ASSERT_TRUE(stepUntil([&] { return rank() == -1; }, atOnce));
  stepUntil([] { return false; }, atOnce);

  int status = -1;
  EXPECT_TRUE(stepUntil([&] { return status >= 0 || waitpid(second, &status, WNOHANG) > 0; }));
  EXPECT_EQ(status, 0);
  char text[1000] = "";
  EXPECT_GT(read(heard[0], text, sizeof text - 1), 0);
  EXPECT_EQ(std::string(text), "TeamApply initTeamData TeamChangeRank TeamKick ");
  EXPECT_EQ(ann,
            "TeamCreate initTeamData onChatUpdate TeamHandleApplication onRemoveChatMessage "
            "onTeamMemberUpdated onChatUpdate TeamChangeRank TeamKick onChatUpdate ");
  for (const int end : {addresses[0], addresses[1], heard[0]}) close(end);
}
