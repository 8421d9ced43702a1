#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"

/// A player's share of one pot.
struct WinData {
  int64_t winAmount = 0;
  int potIndex = -1;
};

/// The result of a hand for one player.
struct WinningPlayerData {
  WinningPlayerData() = default;
  explicit WinningPlayerData(const Json& record);

  int index = -1;
  int64_t userId = -1;
  std::string name = "UNKNOWN";
  std::string facebookId;
  std::string avatarUrl;
  int64_t hatId = -1;
  int winnerOrder = 0;  // sorts the list of results, lowest first

  int64_t betted = 0;  // in the whole hand
  std::vector<WinData> win;
  int64_t totalWon = 0;  // from all pots

  std::string handType;  // the server's name for the rank; "" if the hand isn't shown
  int handRank = 0;      // 0 (high card) to 9; -1: unknown name
  int handTypeInt = 0;   // the server's number for the rank
  int handHi = 0;
  std::string handCards = "UNKNOWN";
  std::vector<PokerCard> pocketCards;
  std::vector<PokerCard> cards;  // the cards that make the hand
};

/// The message "devide_win": how the pots are divided.
struct PokerDevideWinningsData {
  struct ValueUpdatePlayer {
    int index = 0;
    int64_t chipsLeft = 0;
  };

  PokerDevideWinningsData() = default;
  explicit PokerDevideWinningsData(const Json& payload);

  std::string name;
  int numWinners = -1;
  std::vector<WinningPlayerData> players;         // those who get chips
  std::vector<WinningPlayerData> lastHandResult;  // all who hadn't folded
  std::vector<ValueUpdatePlayer> valueUpdatePlayer;
  std::vector<PokerCard> TableCards;
  int roundsStarted = 0;  // 1: the hand ended before the flop
  bool premature = false;
  int timeToShowWin = -1;
  int lastBettingPlayerIndex = -1;

  // The part of the highest bet that nobody has matched is returned.
  int MaxBettingPlayerGetsBackAtIndex = -1;  // the seat; -1: nothing is returned
  int64_t MaxBettingPlayerGetsBack = -1;
};

/// All chips that one seat receives when the pots are divided, summed up by the view.
struct WinningPlayer {
  int index = -1;  // the seat as the view numbers it
  int64_t amount = 0;
  std::string handType = {};
  int64_t betted = 0;
};
