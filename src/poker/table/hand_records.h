#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"
#include "poker/table/poker_player.h"

// What a poker room tells of a hand; room_records.h has the turns, pot_records.h the end.

/// "newHandStarted"
struct PokerNewHandData {
  struct UpdatePlayerData {
    int index = -1;
    int64_t chips = -1;
  };

  PokerNewHandData() = default;
  explicit PokerNewHandData(const Json& payload);

  int roundsStarted = -1;
  std::vector<UpdatePlayerData> playerData;  // every seat of the table, also the empty ones
};

/// "dealer_index"
struct PokerDealerIndexData {
  PokerDealerIndexData() = default;
  explicit PokerDealerIndexData(const Json& payload);

  int dealerIndex = -1;
};

/// "deal_cards"
struct PokerCardsData {
  PokerCardsData() = default;
  explicit PokerCardsData(const Json& payload);

  std::string name;
  std::vector<int> dealSequence;  // the seats, one for each card
  int playerIndex = -1;           // the local player's: his cards are dealt face up
  std::vector<PokerCard> cards;   // his
  int animationTime = 0;          // seconds

  int dealerIndex = -1, smallBlindIndex = -1, bigBlindIndex = -1;
  int64_t smallBlind = 0, bigBlind = 0;
  int64_t minBet = 0, sideBet = 0;
};

/// What a player has done: "Move".
struct PokerMoveData {
  PokerMoveData() = default;
  explicit PokerMoveData(const Json& payload);

  int index = -1;
  std::string name = "UNKNOWN";
  PokerPlayer::Action type = PokerPlayer::Action::NONE;
  int64_t money = 0;       // put in; a CALL with 0 is a check
  int64_t costCall = 0;    // before the move; a RAISE with 0 is a bet
  int64_t chipsLeft = -1;  // 0: he is all-in
  bool canCheck = false;
};

/// "new_round"
struct PokerNewRoundData {
  PokerNewRoundData() = default;
  explicit PokerNewRoundData(const Json& payload);

  std::string name;
  int round = 0;                 // 1 is the flop
  std::vector<PokerCard> cards;  // those that come to the table
};

/// Who has won without a showdown may show his cards: "showorhidecards".
struct PokerShowOrHideCardsData {
  PokerShowOrHideCardsData() = default;
  explicit PokerShowOrHideCardsData(const Json& payload);

  int index = -1;
  std::string name = "UNKNOWN";
  int time = 0;  // seconds to choose
};

/// "player_cards_revealed"
struct PokerCardsRevealedData {
  PokerCardsRevealedData() = default;
  explicit PokerCardsRevealedData(const Json& payload);

  int index = -1;
  std::string name = "UNKNOWN";
  std::vector<PokerCard> cards;
};
