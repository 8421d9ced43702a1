#include <cstdlib>

#include "localserver/poker_rig.h"

namespace {
struct Saloon {
  const char* what;
  int64_t id, buyIn;
  bool returnsStack = true;  // players who leave get their stack back
};
constexpr Saloon saloons[] = {{"cash game", 12, 2000},      {"heads-up", 21, 2000},
                              {"royal", 24, 8000},          {"push or fold", 25, 3000},
                              {"Big Win", 17, 5000, false}, {"Sit&Go", 18, 400, false},
                              {"Spin&Play", 43, 500, false}};

/// Two clients that act at random, also against the rules, and check what the server tells them.
struct Evening : PokerTest {
  struct Client {
    Guest* guest = nullptr;
    int64_t chips = 0;  // in the player's account, as far as the client knows
    int64_t stack = 0;  // at the table when the link was cut
    int seat = -1;
    bool isSeated = false;
    double returns = 0;
  };
  Saloon saloon;
  Client clients[2];
  RandomSource chance{3};
  int hands = 0;
  double lastHand = 0;
  int64_t onTable = 0;  // all stacks at the beginning of the hand, as the first client knows them
  bool isWatching = false, areCardsRevealed = false;
  double lastChatTime = 0;  // when an opponent last said something
  double busyUntil = 0;     // when a client has finished showing the last message
  int inTurn = -1;

  bool RollPercent(int percent) { return chance.Below(100) < percent; }

  void Open(const Saloon& chosen) {
    saloon = chosen;
    for (auto& [name, guest] : guests) CloseLink(guest);
    for (size_t i = 0; i < 2; ++i) {
      clients[i] = {.guest = &AddGuest(fmt::format("{} {}", i == 0 ? "Ann" : "Bob", saloon.id))};
      clients[i].chips = Chips(*clients[i].guest);
    }
    onMessage = [this](Guest& guest, const RoomMessage& told) {
      HandleMessage(clients[&guest == clients[1].guest], told);
    };
    lastHand = backend.Now();
  }

  void HandleMessage(Client& client, const RoomMessage& told) {
    const auto& [command, payload] = told;
    Guest& guest = *client.guest;
    const auto number = [&](const char* name) { return payload.Get<int64_t>(name, -1); };
    if (command == "onRoomJoined") {
      if (&client == clients) isWatching = areCardsRevealed = false;
    } else if (command == "initRoom") {
      client.seat = int(number("seatIndex"));
    } else if (command == "UserJoined" && number("user_id") == IdOf(guest)) {
      EXPECT_EQ(number("index"), client.seat);
      client.isSeated = true;
      client.chips -= number("chipsDeducted");
    } else if (command == "UserLeft" && number("index") == client.seat && client.isSeated) {
      client.isSeated = false;
      client.chips += number("chipsLeft");
    } else if (command.ends_with("_results")) {
      client.chips += number("prize");
      client.isSeated = false;
    } else if (command == "auto_topoff") {
      client.chips -= number("deducted_amount");
      Request(guest, "consumeAutoTopoffBank", {{"chips", payload["deducted_amount"]}});
    } else if (command == "rebuy_activated" && number("seat") == client.seat) {
      client.chips -=
          number("buyin") + SaloonOf(saloon.id)["template"].Get<int64_t>("feeCostValue");
    } else if (command == "onRebuyStatus") {
      if (RollPercent(70)) Request(guest, "doRebuy", {{"buyin", saloon.buyIn}});
    } else if (command == "playerIsAway" && number("seatIndex") == client.seat) {
      if (RollPercent(80)) Request(guest, "imBack");
    } else if (command == "showorhidecards") {
      if (RollPercent(50)) Request(guest, "requestShowOrHide", {{"show", RollPercent(50)}});
    } else if (command == "TurnStart" && number("index") == client.seat) {
      Answer(client, payload);
    }
    if (&client == clients) Check(told);
  }

  void Answer(Client& client, const Json& turn) {
    Guest& guest = *client.guest;
    if (RollPercent(2)) return Leave(client);
    if (RollPercent(2)) {
      client.returns = backend.Now() + chance.Below(300);
      client.stack = saloon.returnsStack ? turn.Get<int64_t>("chipAmount") : 0;
      return CloseLink(guest);
    }
    if (RollPercent(4)) return;  // misses the turn
    const int codes[] = {3, 3, 3, 3, 4, 4, 5, 5, 0, 12, -7, 99};
    const int64_t most = turn.Get<int64_t>("chipAmount");
    Request(guest, "requestMove",
            {{"action", codes[chance.Below(12)]}, {"value", chance.Below(int(most) + 50) - 20}});
  }
  void Leave(Client& client) { Request(*client.guest, "requestLeaveCurrentGame"); }

  /// Checks that a hand's chips add up, and that no cards are revealed while anybody can still bet.
  void Check(const RoomMessage& told) {
    CheckPace(told);
    const auto& [command, payload] = told;
    const auto sum = [](const Json& list, const char* name) {
      int64_t all = 0;
      for (const Json& one : list.items()) all += name ? one.Get<int64_t>(name) : one.As<int64_t>();
      return all;
    };
    if (command == "newHandStarted") {
      ++hands;
      EXPECT_LT(backend.Now() - lastHand, saloon.id == 17 ? 3 * 3600 : 1000) << saloon.what;
      lastHand = backend.Now();
      onTable = sum(payload["playerChips"], nullptr);
      isWatching = true;
      areCardsRevealed = false;
    } else if (command == "UserJoined") {
      onTable += payload.Get<int64_t>("chips");
    } else if (command == "UserLeft") {
      if (!saloon.returnsStack) isWatching = false;
      onTable -= payload.Get<int64_t>("chipsLeft");
    } else if (command == "rebuy_activated") {
      onTable += payload.Get<int64_t>("buyin");
    } else if (command == "player_cards_revealed") {
      areCardsRevealed = true;
    } else if (command == "TurnStart") {
      EXPECT_FALSE(areCardsRevealed) << "cards are revealed although a player can still bet";
    } else if (command == "deal_cards") {
      EXPECT_EQ(payload["cards"].size(), payload.Get<int>("playerindex") < 0 ? 0u : 2u);
    } else if (command == "devide_win" && isWatching) {
      EXPECT_EQ(sum(payload["playersChipsValue"], "chipsLeft"), onTable) << saloon.what << hands;
      isWatching = false;
    }
  }

  void CheckPace(const RoomMessage& told) {
    const auto& [command, payload] = told;
    if (command == "onRoomJoined") busyUntil = lastChatTime = 0;
    if (command == "onEmotionSend" && payload.Get<int64_t>("userId") > 900'000)
      EXPECT_GE(backend.Now() - std::exchange(lastChatTime, backend.Now()), 19.9)
          << "bots chat too often";
    for (const char* important :
         {"newHandStarted", "TurnStart", "player_cards_revealed", "devide_win"})
      if (command == important) EXPECT_GE(backend.Now() + 0.001, busyUntil) << command;
    double seconds = 0;
    if (command == "TurnStart") inTurn = payload.Get<int>("index");
    else if (command == "deal_cards") seconds = 0.07 * double(payload["deal_sequence"].size());
    else if (command == "new_round") seconds = 0.5;
    else if (command == "devide_win") seconds = 3.75;
    else if (command == "spin_and_play_spin") seconds = 7;
    else if (command == "Move" && payload.Get<int>("index") == std::exchange(inTurn, -1) &&
             payload.Get<int>("type") > 2)
      seconds = 0.75;
    if (seconds > 0) busyUntil = backend.Now() + seconds;
  }

  void Act(Client& client) {
    Guest& guest = *client.guest;
    if (guest.link == 0 && client.isSeated && backend.Now() >= client.returns) {
      if (Return(guest)) return;
      client.isSeated = false;  // the seat is lost; the stack has gone to the account
      EXPECT_GE(Chips(guest), client.chips + client.stack) << saloon.what;
      client.chips = Chips(guest);
    }
    if (guest.link != 0 && !client.isSeated && RollPercent(10)) CloseLink(guest);
    if (guest.link == 0 && !client.isSeated) {
      EXPECT_EQ(client.chips, Chips(guest)) << saloon.what << " after " << hands << " hands";
      client.chips = Chips(guest);
      if (!Enter(guest, saloon.id, saloon.buyIn)) backend.Step(100);
    }
    if (RollPercent(1))
      Request(guest, "requestMove", {{"action", 4}, {"value", 1'000'000}});  // out of turn
    if (RollPercent(1))
      Request(guest, "sendEmotion", {{"chatId", "howdy"}, {"chatType", "SHORT_TEXT"}});
  }
};
}  // namespace

// Set POKER_HANDS=1000 to play so many hands at each kind of table.
TEST_F(Evening, LosesNoChip) {
  const char* set = std::getenv("POKER_HANDS");
  const int most = set ? std::atoi(set) : 20;
  for (const Saloon& one : saloons) {
    Open(one);
    for (hands = 0; hands < most;) {
      for (Client& client : clients) Act(client);
      Deliver();
      Seconds(0.5, 0.5);
      if (HasFailure()) return;
    }
  }
}
