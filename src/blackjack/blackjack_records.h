#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"

// What a blackjack room tells of its round. All amounts are whole chips. A payload that lacks
// something throws.

/// What a player can decide, as the room and the buttons name it.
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
  int64_t amountWon = 0;  // all that it pays back; as much as the stake is a push
  int64_t amountBet = 0;  // after a double the doubled stake
  bool busted = false;
  int64_t xpWon = 0;
  std::vector<int> handValues;  // with an ace as 11 and as 1
  std::vector<std::vector<int>>
      handValuesPerIndex;        // the same of the first card, the first two ...
  std::vector<PokerCard> cards;  // one that is covered has the value 13, or none at all
};
/// The total that is shown: the first up to 21, else the second.
std::string HandValueText(const std::vector<int>& values);

/// The player has his seat, in the middle of a round perhaps.
struct BlackjackPlayerData {
  explicit BlackjackPlayerData(const Json& record);

  int index = 0;
  int64_t userId = 0;
  int playerLevel = -1;
  int64_t playerHatId = -1, playerShirtId = -1, playerPinId = -1;
  std::string playerNickname, playerGender;
  int chosenBetConfig = -1;   // the group of his stakes, 1 to 3; -1: not told
  int64_t currentChips = -1;  // -1: not told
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
  std::vector<std::string> options;  // some of the words above
  int handId = 0;
  int64_t betValue = 0;  // what a double or a split costs
};
/// A hand with one card more. The three differ in what the table does with it.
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
  BlackjackHandData hand1, hand2;  // each with its second card
};
struct EndRoundData {
  explicit EndRoundData(const Json& record);
  std::vector<BlackjackHandData> hands;
};
