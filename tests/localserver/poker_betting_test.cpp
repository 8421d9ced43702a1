#include "localserver/poker_betting.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <sstream>

#include "hands/cards.h"

namespace {
struct Hand {
  const char* name;
  std::vector<int64_t> stacks;  // by seat; seat 0 has the button, the blinds are 5 and 10
  const char* cards;            // two for each seat, then the board
  const char* moves;            // c: call or check, r30: raise with 30, f: fold, l2: seat 2 leaves
  const char* turns;            // expected, as "seat:cost to call/minimum raise"
  std::vector<int64_t> left;    // expected stacks after the hand
  const char* back = "";        // expected refund of chips that nobody has called: "30 to 2"
  PokerType type = PokerType::CASH_GAME;
};
const Hand rules[] = {
    {"heads-up, the button has the small blind and acts first, but last after the flop",
     {100, 100},
     "As Ah 3h 4s 2c 7d 9h Js Kd",
     "c c c c c c c c",
     "0:5/15 1:0/10 1:0/10 0:0/10 1:0/10 0:0/10 1:0/10 0:0/10 ",
     {110, 90}},
    {"three all-ins, and a part of the folded bet in each pot",
     {50, 400, 120, 200, 300},
     "As Ah 3h 8s Ks Kh Qs Qh 2d 2h 2c 7d 9h Js 5d",
     "r200 c c c c r100 f",
     "3:10/20 4:200/300 0:50/50 1:195/385 2:110/110 1:0/10 4:100/100 ",
     {250, 200, 280, 240, 100},
     "100 to 1"},
    {"odd chips go to the first left of the button",
     {100, 100, 100, 100},
     "2c 3c 4c 5c 6c 7c 8c 9c As Ks Qs Js Ts",
     "c c f c c c c c c c c c c",
     "3:10/20 0:10/20 1:5/15 2:0/10 2:0/10 3:0/10 0:0/10 2:0/10 3:0/10 0:0/10 2:0/10 3:0/10 "
     "0:0/10 ",
     {101, 95, 102, 102}},
    {"a short big blind makes calling no cheaper, except for the last opponent",
     {100, 100, 3},
     "2h 3h 4h 5s As Ah 2c 7d 9h Js Kd",
     "f",
     "0:10/20 ",
     {100, 97, 6},
     "2 to 1"},
    {"an all-in below the minimum raise doesn't reopen the betting",
     {200, 200, 45},
     "2h 3h 4h 5s As Ah 2c 7d 9h Js Kd",
     "r30 c r35 r100 f",
     "0:10/20 1:25/45 2:20/35 0:15/15 1:15/15 ",
     {155, 170, 120}},
    {"two such all-ins that add up to a full raise reopen it",
     {42, 55, 100, 200},
     "Ks Kh 2h 3h As Ah Qs Qh 2c 7d 9h Js Td",
     "r30 r42 r50 c r100 f",
     "3:10/20 0:30/42 1:37/50 2:45/65 3:25/45 2:45/45 ",
     {168, 0, 45, 184},
     "75 to 3"},
    {"a raise has a minimum and a maximum",
     {100, 100},
     "As Ah 3h 4s 2c 7d 9h Js Kd",
     "r7 r500 f",
     "0:5/15 1:10/20 0:80/80 ",
     {80, 120},
     "80 to 1"},
    {"all fold to the blind",
     {100, 100, 100},
     "2h 3h 4h 5s As Ah",
     "f f",
     "0:10/20 1:5/15 ",
     {100, 95, 105},
     "5 to 2"},
    {"a player who leaves gets back what the last opponent has not matched",
     {100, 100},
     "As Ah 3h 4s",
     "r50 l0",
     "0:5/15 1:45/90 ",
     {90, 110}},
    {"but nothing while several opponents can still match the bet",
     {100, 100, 100},
     "As Ah 3h 4s 2d 2h",
     "r30 l0 f",
     "0:10/20 1:25/45 1:25/45 ",
     {70, 95, 135}},
    {"push or fold",
     {300, 200, 100},
     "2h 3h 4h 5s As Ah 2c 7d 9h Js Kd",
     "c f r1",
     "0:300/300 1:195/195 2:90/90 ",
     {200, 195, 205},
     "200 to 0",
     PokerType::PUSH_OR_FOLD},
    {"a push against a smaller stack only matches that stack",
     {300, 1000},
     "2h 3h As Ah 7d 9h Js Kd 4c",
     "r1 r1",
     "0:295/295 1:290/290 ",
     {0, 1300},
     "",
     PokerType::PUSH_OR_FOLD},
};
}  // namespace

TEST(PokerBetting, FollowsTheRules) {
  for (const Hand& hand : rules) {
    PokerGameData game;
    game.tableSize = int(hand.stacks.size());
    game.pokerType = hand.type;
    game.DealerIndex = -1;
    game.smallBlindAmount = 5;
    game.bigBlindAmount = 10;
    for (const int64_t stack : hand.stacks) {
      const auto player = MakeShared<PokerPlayerInfo>();
      player->SeatIndex = int(game.Players.size());
      player->Stack = stack;
      game.Players.push_back(player);
    }
    StartHand(game);
    const std::vector<CardInfo> cards = Cards(hand.cards);
    auto next = cards.begin();
    for (const auto& player : game.Players) {
      player->HandCards = {next, next + 2};
      next += 2;
    }
    std::istringstream moves(hand.moves);
    std::string turns, move;
    while (PlayersLeft(game) > 1) {
      if (!game.CurrentPlayersTurn) {
        if (game.RoundState == RoundState::River) break;
        const auto from = next;
        next += game.TableCards.empty() ? 3 : 1;
        StartRound(game, {from, next});
        continue;
      }
      const PokerTurn turn = TurnOf(game);
      turns += fmt::format("{}:{}/{} ", game.CurrentPlayersTurn->SeatIndex, turn.costCall,
                           turn.minRaise);
      if (!(moves >> move)) break;
      const int64_t number = move.size() > 1 ? std::stoll(move.substr(1)) : 0;
      if (move[0] == 'l') FoldLeaver(game, *game.Players[size_t(number)]);
      else
        Decide(game,
               move[0] == 'c'   ? PokerAction::CALL
               : move[0] == 'f' ? PokerAction::FOLD
                                : PokerAction::RAISE,
               number);
    }
    EXPECT_FALSE(moves >> move) << hand.name;
    const PokerRefund refund = Divide(game);
    std::vector<int64_t> left;
    for (const auto& player : game.Players) left.push_back(player->Stack);
    EXPECT_EQ(turns, hand.turns) << hand.name;
    EXPECT_EQ(left, hand.left) << hand.name;
    EXPECT_EQ(refund.seat < 0 ? "" : fmt::format("{} to {}", refund.chips, refund.seat), hand.back)
        << hand.name;
  }
}

TEST(PokerBetting, TheBigBlindMovesByOnePlayerDespiteArrivalsAndDepartures) {
  PokerGameData game;
  game.tableSize = 5;
  std::string seen;
  for (const std::vector<int>& seats :
       {std::vector{0, 1, 3}, {0, 1, 3}, {0, 1, 3}, {0, 3}, {0, 3}, {0, 3, 4}, {0, 2, 3, 4}}) {
    game.Players.clear();
    for (const int seat : seats) {
      game.Players.push_back(MakeShared<PokerPlayerInfo>());
      game.Players.back()->SeatIndex = seat;
      game.Players.back()->Stack = 100;
    }
    StartHand(game);
    seen += fmt::format("{}{}{} ", game.DealerIndex, game.SmallBlindIndex, game.BigBlindIndex);
  }
  EXPECT_EQ(seen, "301 013 130 003 330 403 234 ");
}
