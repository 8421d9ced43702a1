#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"

// The messages of a blackjack room. All amounts are whole chips. The constructors throw if a
// payload lacks a field.

/// The decisions that a player can make, by the names that the room uses.
struct UserDecision {
  static constexpr const char *ACTION_HIT = "hit", *ACTION_STAND = "stand",
                              *ACTION_DOUBLE = "double", *ACTION_SPLIT = "split",
                              *ACTION_BET = "bet";
};

/// One hand: 0 is the dealer's, 1 and up are the player's.
struct BlackjackHandData {
  explicit BlackjackHandData(const Json& record);

  int id = 0;
  bool blackjack = false;
  int64_t amountWon = 0;  // the whole payout; a push if equal to amountBet
  int64_t amountBet = 0;  // includes the stake of a double
  bool busted = false;
  int64_t xpWon = 0;
  std::vector<int> handValues;  // the totals with an ace as 11 and as 1
  /// The totals after the first card, the first two cards and so on.
  std::vector<std::vector<int>> handValuesPerIndex;
  std::vector<PokerCard> cards;  // a face-down card has the value 13 or is missing
};
/// Returns the total to show: the first one, or the second if the first exceeds 21.
std::string HandValueText(const std::vector<int>& values);

/// The player at their seat and, in the middle of a round, the hands on the table.
struct BlackjackPlayerData {
  explicit BlackjackPlayerData(const Json& record);

  int index = 0;
  int64_t userId = 0;
  int playerLevel = -1;
  int64_t playerHatId = -1, playerShirtId = -1, playerPinId = -1;
  std::string playerNickname, playerGender;
  int chosenBetConfig = -1;   // the group of the player's stakes, 1 to 3; -1: not reported
  int64_t currentChips = -1;  // -1: not reported
  std::vector<BlackjackHandData> bjHands;
};

struct AskBetData {
  explicit AskBetData(const Json& record);
  std::vector<int64_t> bets;
};
struct InitRoundData {
  explicit InitRoundData(const Json& record);
  BlackjackHandData playerHand, dealerHand;
};
struct NextDecisionData {
  explicit NextDecisionData(const Json& record);
  std::vector<std::string> options;  // names from UserDecision
  int handId = 0;
  int64_t betValue = 0;  // the cost of a double or a split
};
/// A hand with its new cards. The derived types differ only in how the table shows them.
struct NewHandData {
  explicit NewHandData(const Json& record);
  BlackjackHandData newHand;
};
struct PlayerActionHitData : NewHandData {
  using NewHandData::NewHandData;
};
struct PlayerActionDoubleData : NewHandData {
  using NewHandData::NewHandData;
};
struct DealerCardsData : NewHandData {
  using NewHandData::NewHandData;
};
struct PlayerActionSplitData {
  explicit PlayerActionSplitData(const Json& record);
  BlackjackHandData hand1, hand2;  // each already has its second card
};
struct EndRoundData {
  explicit EndRoundData(const Json& record);
  std::vector<BlackjackHandData> hands;
};
