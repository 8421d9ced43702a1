#include <fmt/format.h>

#include <sstream>

#include "localserver/backend_rig.h"
#include "localserver/blackjack.h"
#include "localserver/files.h"

namespace {
constexpr int64_t lanternHouse = 16, blueLamp = 15;  // saloon ids; blueLamp opens at level 8

/// A player at the server's blackjack table. TakeMessages() sums up the messages that they receive.
struct BlackjackRoom : BackendTest {
  BlackjackRoom() {
    LogIn("Ann");
    player().state["user"].Add("chips", 1000);
  }
  int64_t Chips() { return player().chips(); }

  std::string Seat(int64_t saloonId = lanternHouse, const std::string& id = "") {
    const Json answer =
        Ask("blackjack/play-game.json", {{"locationId", saloonId}, {"id", id}}).at(0);
    if (!answer["id"]) return answer.Get("languageKey", answer.Get("cmd", ""));
    return room = std::to_string(answer.Get<int64_t>("id"));
  }
  void Enter(bool doubleXp = false) {
    backend.Receive(++link, {.kind = Message::Kind::Login,
                             .name = "Blackjackzone",
                             .parameters = Json::Object({{"userId", master["userId"]}})});
    backend.Receive(link, {.name = "joinRoom", .parameters = Json::Object({{"roomId", room}})});
    Request("readyToPlay", {{"doubleXp", doubleXp}, {"chosenBetsConfig", -1}});
  }
  void Request(const char* name, std::vector<std::pair<std::string, Json>> fields = {}) {
    Json parameters = Json::Object(std::move(fields));
    parameters.Add("userId", master["userId"]);
    static const Json signs = RoomSigns();
    for (const auto& [sign, value] : signs.members()) parameters.Add(sign, value);
    backend.Receive(link, {.name = name, .room = room, .parameters = parameters});
  }
  void Decide(const std::string& action, int hand, int64_t stake = 0) {
    Request("processAction", {{"handId", hand}, {"betAmount", double(stake)}, {"action", action}});
  }

  static std::string Hand(const Json& hand) {
    const Json values = hand["handValues"];
    const int high = values.at(0).As<int>(), low = values.at(1).As<int>();
    return fmt::format("{}:{}{}", hand.Get<int>("id"), high,
                       high == low ? "" : "/" + std::to_string(low));
  }
  /// Returns the messages since the last call, abbreviated.
  std::string TakeMessages() {
    std::string all;
    for (const auto& [to, message] : backend.TakeSent()) {
      if (!message) all += "cut ";
      if (!message || message->kind != Message::Kind::Response) continue;
      if (message->name == "AchievementProgress") continue;
      const Json told = Json::Parse(message->parameters.Get("jsonformat", ""));
      all += message->name;
      for (const char* part : {"playerHand", "dealerHand", "newHand", "hand1", "hand2"})
        if (told[part]) all += " " + Hand(told[part]);
      for (const Json& hand : told["initData"]["hands"].items()) all += " " + Hand(hand);
      if (message->name == "next_action") {
        all += fmt::format(" {}", told.Get<int>("handId"));
        for (const char* option : {"double", "split"})
          if (told.Get<bool>(option)) all += fmt::format(" {}", option);
      }
      for (const Json& hand : told["hands"].items())
        all += fmt::format(" {}+{}", hand.Get<int>("id"), hand.Get<int64_t>("amountWon"));
      all += ", ";
    }
    return all;
  }

  std::string room;
  int link = 0;
};

struct Round {
  const char* what;
  const char* cards;
  const char* decisions;  // each with the number of its hand, as in "split1 stand2"
  const char* told;       // the messages after a stake of 100
  int64_t chips;          // the balance after the round
};
const Round rounds[] = {
    {"a split and a double", "8S 6D 8H 9C 3C KD 10H 5H", "split1 double1 stand2",
     "init_round 1:16 0:6, next_action 1 double split, split 1:11 2:18, next_action 1 double, "
     "double 1:21, next_action 2 double, dealer_cards 0:20, end_round 1+400 2+0, ask_bet, ",
     1100},
    {"a soft hand that becomes a hard one", "AS 9D 6H 8C KC", "hit1 stand1",
     "init_round 1:17/7 0:9, next_action 1 double, hit 1:27/17, next_action 1, "
     "dealer_cards 0:17, end_round 1+100, ask_bet, ",
     1000},
    {"a blackjack pays 3 to 2 at once", "AS 9D KH 8C", "",
     "init_round 1:21/11 0:9, dealer_cards 0:17, end_round 1+250, ask_bet, ", 1150},
    {"two blackjacks", "AS AD KH KC", "",
     "init_round 1:21/11 0:11/1, dealer_cards 0:21/11, end_round 1+100, ask_bet, ", 1000},
    {"the dealer checks the hidden card under a ten", "9S KD 9H AC", "",
     "init_round 1:18 0:10, dealer_cards 0:21/11, end_round 1+0, ask_bet, ", 900},
    {"the dealer stands on a soft 17", "10S AD 8H 6C", "stand1",
     "init_round 1:18 0:11/1, next_action 1 double, dealer_cards 0:17/7, end_round 1+200, "
     "ask_bet, ",
     1100},
    {"the dealer draws no card after a bust", "10S 6D 5H 9C KD", "hit1",
     "init_round 1:15 0:6, next_action 1 double, hit 1:25, end_round 1+0, ask_bet, ", 900},
    {"no more than four hands, and 21 after a split is no blackjack",
     "10S 7D JH KC QS KD KS AS 10C 10D", "split1 split1 split1 stand1 stand2 stand4",
     "init_round 1:20 0:7, next_action 1 double split, split 1:20 2:20, "
     "next_action 1 double split, split 1:20 3:21/11, next_action 1 double split, "
     "split 1:20 4:20, next_action 1 double, next_action 2 double, next_action 4 double, "
     "dealer_cards 0:17, end_round 1+200 2+200 3+200 4+200, ask_bet, ",
     1400},
};
}  // namespace

TEST_F(BlackjackRoom, PlaysByTheRulesOfTheHouse) {
  Seat();
  Enter();
  for (const Round& round : rounds) {
    player().state["user"].Add("chips", 1000);
    player().state["user"].Add("xp", 0);  // so that no level-up changes the balance
    TakeMessages();
    backend.Change(Json::Object({{"nextCards", round.cards}}));
    Decide("bet", 0, 100);
    std::istringstream decisions(round.decisions);
    for (std::string word; decisions >> word;)
      Decide(word.substr(0, word.size() - 1), word.back() - '0');
    EXPECT_EQ(TakeMessages(), round.told) << round.what;
    EXPECT_EQ(Chips(), round.chips) << round.what;
  }
}

TEST_F(BlackjackRoom, CountsForAchievementsAlsoWithoutAWin) {
  Seat();
  Enter();
  backend.Change(Json::Object({{"nextCards", "AS AD KH KC"}}));
  Decide("bet", 0, 100);
  backend.Step(10);
  const Json achievements = player().state["achievements"];
  EXPECT_EQ(achievements.Get<int>("saloons_visited"), 1);
  EXPECT_EQ(achievements.Get<int>("blackjack_natural"), 1);
}

TEST_F(BlackjackRoom, CountsWinningsForTheLeaderboardOfTheArea) {
  backend.Change(Json::Parse(R"({"user":{"level":8,"chips":1000}})"));
  Seat(blueLamp);
  Enter();
  for (const char* cards : {"AS 9D KH 8C", "9S KD 9H AC"}) {  // wins 150, loses 100
    backend.Change(Json::Object({{"nextCards", cards}}));
    Decide("bet", 0, 100);
  }
  backend.Step(10);
  const Json area = Ask("leaderboard/get-leaderboards.json").at(0)["leaderBoard"].at(1);
  EXPECT_EQ(area["gameTypes"].at(0)["friends"].at(0).Get<int>("score"), 150);
}

TEST_F(BlackjackRoom, RefusesInvalidDecisions) {
  Seat();
  Enter();
  EXPECT_EQ(TakeMessages(), "onRoomJoined, UserJoined, ask_bet, ");
  for (const int64_t stake : {0, -100, 120, 1500}) Decide("bet", 0, stake);
  EXPECT_EQ(TakeMessages(), "Error, ask_bet, Error, ask_bet, Error, ask_bet, Error, ask_bet, ");
  Decide("hit", 1);
  EXPECT_EQ(TakeMessages(), "");

  backend.Change(Json::Parse(R"({"nextCards":"10S 6D 8H 9C","chips":150})"));
  Decide("bet", 0, 100);
  TakeMessages();
  Decide("split", 1);   // unequal cards
  Decide("double", 1);  // only 50 chips are left
  Decide("stand", 2);
  Decide("steal", 1);
  const std::string again = "Error, next_action 1 double, ";
  EXPECT_EQ(TakeMessages(), again + again + again + again);
  EXPECT_EQ(Chips(), 50);
}

TEST_F(BlackjackRoom, KeepsARoundForAReturningPlayer) {
  const std::string first = Seat();
  Enter();
  backend.Change(Json::Object({{"nextCards", "8S 6D 8H 9C 3C KD"}}));
  Decide("bet", 0, 100);
  Decide("split", 1);
  backend.Closed(link);

  const Json kept = Json::Parse(backend.Kept().Print());
  backend = Backend(kept);
  backend.SetNow(backend.Now() + 60);
  EXPECT_EQ(BlackjackTableOf(player()).Print(),
            R"({"game_id":)" + first + R"(,"location_uid":"r0l0"})");
  EXPECT_EQ(Seat(), first);
  Enter();
  EXPECT_EQ(TakeMessages(), "onRoomJoined, UserJoined 0:6 1:11 2:18, next_action 1 double, ");
  Request("readyToPlay");  // the player already has a seat
  EXPECT_EQ(TakeMessages(), "");

  // While the player is away, the room stands on all hands.
  backend.Closed(link);
  backend.Change(Json::Object({{"nextCards", "10H"}}));
  backend.Step(599);
  EXPECT_EQ(Chips(), 800);
  backend.Step(2);
  EXPECT_EQ(Chips(), 1200);
  EXPECT_FALSE(BlackjackTableOf(player()));
  EXPECT_NE(Seat(), first);
}

TEST_F(BlackjackRoom, AppliesANewChoiceOfDoubleXpFromTheNextRound) {
  Seat();
  Enter(true);
  for (const auto& [newChoice, xp] : {std::pair(false, 8), {true, 4}, {true, 8}}) {
    backend.Change(Json::Parse(R"({"nextCards":"10S 6D 8H 9C QC","chips":1000})"));
    Decide("bet", 0, 1000);
    const int before = player().state["user"].Get<int>("xp");
    backend.Closed(link);
    Seat();
    Enter(newChoice);
    Decide("stand", 1);
    EXPECT_EQ(player().state["user"].Get<int>("xp") - before, xp);
  }
}

TEST_F(BlackjackRoom, OpensAndClosesWithTheSaloon) {
  EXPECT_EQ(Seat(blueLamp), "error_no_seat");
  EXPECT_EQ(Seat(12), "error_no_seat");  // a poker saloon
  Seat();
  Enter();
  backend.Change(Json::Object({{"nextCards", "10S 6D 8H 9C 3C"}}));
  Decide("bet", 0, 100);
  TakeMessages();
  backend.Change(Json::Parse(R"({"locationStates":[{"locationId":16,"state":"MAINTENANCE"}]})"));
  backend.Step(60);
  EXPECT_EQ(TakeMessages(), "Maintance, ");
  Decide("stand", 1);
  EXPECT_EQ(TakeMessages(), "dealer_cards 0:18, end_round 1+100, ");
  backend.Change(Json::Parse(R"({"locationStates":[]})"));
  backend.Step(1);
  EXPECT_EQ(TakeMessages(), "ask_bet, ");  // the saloon has opened again

  // Between two rounds, the player may still place the bet that they were asked for.
  const char* closing =
      R"({"locationStates":[{"locationId":16,"state":"MAINTENANCE"}],"nextCards":"10S 6D 8H 9C 3C"})";
  backend.Change(Json::Parse(closing));
  backend.Step(1);
  Decide("bet", 0, 100);
  backend.Step(60);
  Decide("stand", 1);
  EXPECT_EQ(TakeMessages(),
            "Maintance, init_round 1:18 0:6, next_action 1 double, dealer_cards 0:18, "
            "end_round 1+100, ");
  Decide("bet", 0, 100);
  EXPECT_EQ(TakeMessages(), "");
  backend.Change(Json::Parse(R"({"locationStates":[]})"));
  backend.Step(1);
  EXPECT_EQ(TakeMessages(), "ask_bet, ");

  backend.Change(Json::Parse(R"({"locationStates":[{"locationId":16,"state":"MAINTENANCE"}]})"));
  backend.Step(1);
  EXPECT_EQ(TakeMessages(), "Maintance, ");
  backend.Step(29);
  EXPECT_EQ(TakeMessages(), "");
  backend.Step(2);
  EXPECT_EQ(TakeMessages(), "LeaveGame, ");
  EXPECT_EQ(Seat(), "OnSaloonMaintenance");
}

TEST_F(BlackjackRoom, ForfeitsTheStakeWhenThePlayerLeaves) {
  Seat();
  Enter();
  backend.Change(Json::Object({{"nextCards", "10S 6D 8H 9C"}}));
  Decide("bet", 0, 100);
  TakeMessages();
  Request("requestExitBlackjack");
  Request("handleExitGame");
  EXPECT_EQ(TakeMessages(), "ExitRoomRequest, LeaveGame, ");
  backend.Step(700);
  EXPECT_EQ(Chips(), 900);
}

TEST_F(BlackjackRoom, DisconnectsIdlePlayers) {
  Seat();
  Enter();
  TakeMessages();
  backend.Step(179);
  EXPECT_EQ(TakeMessages(), "");
  backend.Step(2);
  EXPECT_EQ(TakeMessages(), "cut ");
}
