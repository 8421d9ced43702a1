#include "accounts/login_reply.h"
#include "localserver/inner_server.h"
#include "net/poker_service.h"
#include "net/rest_rig.h"
#include "net/smart_fox_client_server_communicator.h"
#include "net/user_game_info.h"
#include "rig/bare_room.h"
#include "world/player_navigation_controller.h"

namespace {
/// The client's side of all connections, with the local server at the other end.
class Connected : public testing::Test, public RestRig {
 protected:
  Connected() { rest.SetApiUrl(server.backend.address + "/api/"); }
  ~Connected() override { world.Quit(); }

  void Run(int frames) {
    for (; frames > 0; --frames) {
      server.Step(1.0 / 60);
      Frames(1);
    }
  }

  InnerServer server;
  const std::unique_ptr<Http> way = server.MakeHttp();
};
struct Listener : Tracked {};
}  // namespace

TEST_F(Connected, LogsInStaysLoggedInAndJoinsARoom) {
  Listener heard;
  UserService& user = rest.userService();
  user.OnUserLoggedIn.Add(&heard, [&](const Json& reply) {
    ApplyLogin(reply);
    EndStartUp();
  });
  int heartbeats = 0;
  user.OnHeartbeatComplete.Add(&heard, [&](const Json&) {
    ++heartbeats;
    ConnectionManager::Instance().ResetTokenExpiringTime();
  });
  user.DoLogin("0f3a5c7e9b1d2f4a6c8e0b2d4f6a8c0e", "guest", "d", false, {}, "", "");
  Run(3);
  ASSERT_GT(UserGameInfo::Instance().userId, 0);
  Run(160 * 60);
  EXPECT_EQ(heartbeats, 2) << "one every 75 s verifies the token";
  EXPECT_FALSE(rest.IsTokenExpired());

  std::string room;
  rest.pokerService().OnPlayGame.Add(
      &heard, [&](const Json& reply, int) { room = std::to_string(reply.Get<int>("id")); });
  rest.pokerService().PlayGame(12, 200, 0, "");
  Run(10);
  BaseClientServerServiceComponent& table =
      SmartFoxClientServerCommunicator::Instance().Create<BareRoom>(
          room, "127.0.0.1", UserGameInfo::Instance().userId);
  Run(10);
  EXPECT_EQ(table.sfsConnectionState(), BaseClientServerServiceComponent::ConnectionState::ONLINE);
  Run(60 * 60);
  EXPECT_EQ(table.sfsConnectionState(), BaseClientServerServiceComponent::ConnectionState::ONLINE);
}

TEST_F(Connected, LoadsTheWholeGameAndStoresTheWorldForTheNextStart) {
  UserInfoDataProccessor& loader = UserInfoDataProccessor::Instance();
  Listener heard;
  rest.userService().OnUserLoggedIn.Add(&heard, [&](const Json& reply) {
    ApplyLogin(reply);
    loader.InitiateDataLoading(Json::Object(), "EN");
  });
  int complete = 0;
  loader.OnGameDataLoadComplete.Add(&heard, [&] { ++complete; });
  rest.userService().DoLogin("0f3a5c7e9b1d2f4a6c8e0b2d4f6a8c0e", "guest", "d", false, {}, "", "");
  Run(10);
  EXPECT_EQ(complete, 1);
  EXPECT_GT(UserGameInfo::Instance().chips(), 0);
  EXPECT_GT(UserGameInfo::Instance().xpNeeded(), 0);
  PlayerNavigationController& navigation = PlayerNavigationController::Instance();
  const size_t saloons = navigation.data()->locations().size();
  EXPECT_GT(saloons, 0u);

  navigation.SetData({});
  loader.InitiateDataLoading(Json::Object(), "EN");  // the backend doesn't send the regions again
  Run(10);
  EXPECT_EQ(complete, 2);
  EXPECT_EQ(navigation.data()->locations().size(), saloons);

  Store::SetText("regionList", R"({"regionList":)");  // damaged: the backend sends them again
  navigation.SetData({});
  loader.InitiateDataLoading(Json::Object(), "EN");
  Run(10);
  EXPECT_EQ(complete, 3);
  EXPECT_EQ(navigation.data()->locations().size(), saloons);
}
