#include <gmock/gmock.h>

#include "net/rest_rig.h"
#include "net/smart_fox_client_server_communicator.h"
#include "poker/table/poker_controller.h"
#include "poker/table/room_command.h"

using testing::ElementsAre;
using State = BaseClientServerServiceComponent::ConnectionState;

namespace {
/// A player in room "4711". The test acts as its server.
class PokerRoomLink : public testing::Test, public RestRig {
 protected:
  PokerRoomLink() {
    LogIn();
    client->OnSfConnectionStateReport.Add(this, [this](State state) { states.push_back(state); });
    for (const RoomCommand& command : PokerController::Commands())
      if (command.name != "onRoomJoined")
        (client.Get()->*command.event).Add(this, [this, &command](const Json& payload) {
          heard.emplace_back(command.name);
          last = payload;
        });
    Link().ReportConnected();
    Link().ReportMessage({.kind = Message::Kind::LoggedIn});
    Frames(2);
    Link().ReportMessage({.kind = Message::Kind::RoomJoined, .room = "4711"});
    Frames(2);
    Link().sent.clear();
  }
  FakeLink& Link() { return *links.back(); }
  void Say(const std::string& command, const std::string& payload = "{}",
           const std::string& room = "4711") {
    Link().ReportMessage(
        {.kind = Message::Kind::Response,
         .name = command,
         .parameters = Json::Object(
             {{"sourceRoom", room}, {"time", 600}, {"serverTime", 700}, {"jsonformat", payload}})});
    Frames(2);
  }

  Ref<PokerClientServerServiceComponent> client =
      SmartFoxClientServerCommunicator::Instance().Create<PokerClientServerServiceComponent>(
          "4711", "10.0.0.1", 1001);
  std::vector<State> states;
  std::vector<std::string> heard;
  Json last;
};
}  // namespace

TEST_F(PokerRoomLink, EachCommandRaisesItsOwnEvent) {
  std::vector<std::string> said;
  for (const RoomCommand& command : PokerController::Commands()) {
    if (command.name == "onRoomJoined") continue;
    said.emplace_back(command.name);
    Say(said.back());
  }
  EXPECT_EQ(heard, said);
  EXPECT_EQ(said.size(), 44u);
}

TEST_F(PokerRoomLink, DropsForeignAndDamagedMessages) {
  Say("Move", "{}", "4712");
  Say("move");
  Say("pingPongResponds");
  Link().ReportMessage({.kind = Message::Kind::Response, .name = "Move"});
  Frames(2);
  ExpectErrors({});
  for (const char* payload : {"", "{\"index\":", "[1]", "null"}) Say("Move", payload);
  ExpectErrors({"Move is damaged", "Move is damaged", "Move is damaged", "Move is damaged"});
  EXPECT_THAT(heard, ElementsAre());
}

TEST_F(PokerRoomLink, AddsTheAgeOfAMessage) {
  TimeManager::Instance().SetSfServerTime(950);
  Say("Move", R"({"index":3})");
  EXPECT_EQ(last.Get<int>("index"), 3);
  EXPECT_NEAR(last.Get<double>("serverTimeDifference"), 350, 40);
  EXPECT_TRUE(last.Get<bool>("javaProxy"));
}

TEST_F(PokerRoomLink, SetsTheClockOnceItsListenersAreReady) {
  TimeManager& clock = TimeManager::Instance();
  clock.SetSfServerTime(5000);
  Say("onRoomJoined");
  EXPECT_GT(clock.sfServerTime(), 5000) << "there is no listener yet";

  client->joinRoom();
  const double asked = DeviceClock::Seconds();
  client->OnRoomJoined.Add(this, [=](const Json&) { DeviceClock::SetManually(asked + 0.2); });
  Say("onRoomJoined");
  EXPECT_NEAR(clock.sfServerTime(), 800, 40);
}

TEST_F(PokerRoomLink, SendsWholeAmountsAndTheUserId) {
  client->SendReadyToSit(3'000'000'000, "s", "The Kettle", "r0a1l0", "1", true);
  client->SubmitUserDecision(PokerPlayer::Action::RAISE, 3'000'000'000);
  client->DoRebuy(3'000'000'000);
  client->SendEmotionMessage("howdy", ChatMessageData::ChatType::SHORT_TEXT, 1);
  client->PauzeGame(true);
  std::string all;
  const std::string who = R"(,"userId":1001,"token":"42","checksum":"317"})";
  for (const Message& message : Link().sent) {
    std::string text = message.parameters.Print();
    EXPECT_TRUE(text.ends_with(who)) << text;
    all += message.room + " " + message.name + text.substr(0, text.size() - who.size()) + "\n";
  }
  EXPECT_EQ(
      all, R"(4711 readyToSit{"buyin":3000000000,"deltaSessionID":"s","locationName":"The Kettle",)"
           R"("locationUid":"r0a1l0","templateId":"1","newStatusUpdate":true,"errorVersion":2,)"
           R"("autoTopoff":true
4711 requestMove{"action":4,"value":3000000000
4711 doRebuy{"buyin":3000000000
4711 sendEmotion{"seatIndex":1,"chatId":"howdy","chatType":"SHORT_TEXT"
4711 requestPause{"mode":true
)");
}

TEST_F(PokerRoomLink, EndsWhenTheAppIsPaused) {
  for (int i = 0; i < 2; ++i) {
    world.Pause(true);
    world.Pause(false);
    client->SubmitUserDecision(PokerPlayer::Action::FOLD, 0);
    Frames(2);
  }
  EXPECT_THAT(states, ElementsAre(State::ONLINE, State::KILLED));
  EXPECT_EQ(links.size(), 1u);
  EXPECT_FALSE(links[0]);
}

TEST_F(PokerRoomLink, IsNotRestartedForAnIdlePlayer) {
  int restarts = 0;
  client->OnRestartGame.Add(this, [&] { ++restarts; });
  Link().ReportDisconnected("idle");  // while a ping is unanswered
  Seconds(10);
  ExpectErrors({"User was idle to long, disconnected"});
  EXPECT_THAT(states, ElementsAre(State::ONLINE));
  EXPECT_EQ(restarts, 0);
}

TEST_F(PokerRoomLink, IgnoresMessagesWhileTheConnectionIsChecked) {
  backend.network = "";
  client->FakeDisconnect();
  Frames(2);
  Say("Move");
  EXPECT_THAT(heard, ElementsAre());
}
