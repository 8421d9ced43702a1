#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"

/// What somebody wins of one pot.
struct WinData {
  int64_t winAmount = 0;
  int potIndex = -1;
};

/// How a hand has ended for one player.
struct WinningPlayerData {
  WinningPlayerData() = default;
  explicit WinningPlayerData(const Json& record);

  int index = -1;
  int64_t userId = -1;
  std::string name = "UNKNOWN";
  std::string facebookId;
  std::string avatarUrl;
  int64_t hatId = -1;
  int winnerOrder = 0;  // in the list of results, the lowest first

  int64_t betted = 0;  // in the whole hand
  std::vector<WinData> win;
  int64_t totalWon = 0;  // of all pots

  std::string handType;  // the server's word for its rank; "" when he doesn't show it
  int handRank = 0;      // 0 for a high card to 9; -1 for an unknown word
  int handTypeInt = 0;   // as the server numbers them
  int handHi = 0;
  std::string handCards = "UNKNOWN";
  std::vector<PokerCard> pocketCards;
  std::vector<PokerCard> cards;  // which make the hand
};

/// How the pots are divided: "devide_win".
struct PokerDevideWinningsData {
  struct ValueUpdatePlayer {
    int index = 0;
    int64_t chipsLeft = 0;
  };

  PokerDevideWinningsData() = default;
  explicit PokerDevideWinningsData(const Json& payload);

  std::string name;
  int numWinners = -1;
  std::vector<WinningPlayerData> players;         // who gets something
  std::vector<WinningPlayerData> lastHandResult;  // all who had not folded
  std::vector<ValueUpdatePlayer> valueUpdatePlayer;
  std::vector<PokerCard> TableCards;
  int roundsStarted = 0;  // 1: it ended before the flop
  bool premature = false;
  int timeToShowWin = -1;
  int lastBettingPlayerIndex = -1;

  // What nobody has matched goes back to who has bet it.
  int MaxBettingPlayerGetsBackAtIndex = -1;  // -1: there is nothing
  int64_t MaxBettingPlayerGetsBack = -1;
};

/// The chips that move to one seat when the pots are divided, as the view sums them up.
struct WinningPlayer {
  int index = -1;  // as the view shows the seats
  int64_t amount = 0;
  std::string handType = {};
  int64_t betted = 0;
};
