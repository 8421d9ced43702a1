#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "poker/table/poker_card.h"
#include "poker/table/poker_player.h"

// The room's messages during a hand. Its turns are in room_records.h, its end in pot_records.h.

/// The message "newHandStarted".
struct PokerNewHandData {
  struct UpdatePlayerData {
    int index = -1;
    int64_t chips = -1;
  };

  PokerNewHandData() = default;
  explicit PokerNewHandData(const Json& payload);

  int roundsStarted = -1;
  std::vector<UpdatePlayerData> playerData;  // one for each seat, including empty ones
};

/// The message "dealer_index".
struct PokerDealerIndexData {
  PokerDealerIndexData() = default;
  explicit PokerDealerIndexData(const Json& payload);

  int dealerIndex = -1;
};

/// The message "deal_cards".
struct PokerCardsData {
  PokerCardsData() = default;
  explicit PokerCardsData(const Json& payload);

  std::string name;
  std::vector<int> dealSequence;  // the seat that gets each card, in order
  int playerIndex = -1;           // the local player's seat
  std::vector<PokerCard> cards;   // the local player's, dealt face up
  int animationTime = 0;          // seconds

  int dealerIndex = -1, smallBlindIndex = -1, bigBlindIndex = -1;
  int64_t smallBlind = 0, bigBlind = 0;
  int64_t minBet = 0, sideBet = 0;
};

/// The message "Move": a player's decision.
struct PokerMoveData {
  PokerMoveData() = default;
  explicit PokerMoveData(const Json& payload);

  int index = -1;
  std::string name = "UNKNOWN";
  PokerPlayer::Action type = PokerPlayer::Action::NONE;
  int64_t money = 0;       // chips put in; a CALL with 0 is a check
  int64_t costCall = 0;    // before the move; a RAISE with 0 is a bet
  int64_t chipsLeft = -1;  // 0: the player is all-in
  bool canCheck = false;
};

/// The message "new_round".
struct PokerNewRoundData {
  PokerNewRoundData() = default;
  explicit PokerNewRoundData(const Json& payload);

  std::string name;
  int round = 0;                 // 1 is the flop
  std::vector<PokerCard> cards;  // the new cards on the table
};

/// The message "showorhidecards": the winner of a hand without a showdown may show their cards.
struct PokerShowOrHideCardsData {
  PokerShowOrHideCardsData() = default;
  explicit PokerShowOrHideCardsData(const Json& payload);

  int index = -1;
  std::string name = "UNKNOWN";
  int time = 0;  // seconds to choose
};

/// The message "player_cards_revealed".
struct PokerCardsRevealedData {
  PokerCardsRevealedData() = default;
  explicit PokerCardsRevealedData(const Json& payload);

  int index = -1;
  std::string name = "UNKNOWN";
  std::vector<PokerCard> cards;
};
