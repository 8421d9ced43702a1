#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/shared.h"
#include "hands/poker_card_data.h"
#include "hands/poker_player_info.h"

enum class PokerType { TEXAS_HOLDEM, ROYAL_POKER, CASH_GAME, SPIN_N_GO, PUSH_OR_FOLD };
enum class RoundState { PreFlop, Flop, Turn, River };

/// A main pot or side pot.
struct PokerPotInfo {
  int64_t PotAmount = 0;
  int64_t AmountToMatch = 0;  // what a player must have bet to take part; 0 for the open pot
  std::vector<Shared<PokerPlayerInfo>> EligiblePlayers;
  std::vector<PokerHandInfo> Winners;
  Hands::HandValue winnersHandValue = Hands::HandValue::HIGH_CARD;
};

/// One player's share when the pots are divided.
struct PokerDivideInfo {
  Shared<PokerPlayerInfo> PlayerInfo;
  bool Winner = false;
  int64_t ChipsAmount = 0;
  std::vector<CardInfo> ResultCards;
};

/// The state of a table that runs on this machine.
struct PokerGameData {
  using PlayerList = std::vector<Shared<PokerPlayerInfo>>;

  int gameId = 0;
  int tableSize = 0;
  int playerAmount = 0;
  int RoundNumber = 0;
  int64_t buyinChips = 0;
  int buyinTickets = 0;

  // Seats.
  int DealerIndex = 0;
  int BigBlindIndex = 0;
  int SmallBlindIndex = 0;

  // Blinds and bets.
  int64_t bigBlindAmount = 0;
  int64_t smallBlindAmount = 0;
  int increaseBlindsInterval = 0;
  int64_t increaseSmallBlindAmount = 0;
  int playersRaisedInRound = 0;
  int decisionTimer = 0;
  int64_t MinimalBet = 0;
  int64_t CurrentHighestTotalBet = 0;  // of the hand
  int64_t CurrentRoundHighestBet = 0;  // of the betting round

  Shared<PokerPlayerInfo> CurrentPlayersTurn;
  std::vector<PokerPotInfo> CurrentChipsPerPot;  // the main pot first
  PlayerList Players;                            // in the hand
  PlayerList TotalPlayers;                       // in the game
  PlayerList OtherTablePlayers;
  std::vector<CardInfo> TableCards;
  PokerCardData CardData;
  ::RoundState RoundState = ::RoundState::PreFlop;
  PokerType pokerType = PokerType::TEXAS_HOLDEM;

  int64_t CurrentTotalChipsInPot() const;
  void CreateNewPot();  // replaces all pots by an empty one
  /// Closes the last pot at the player's total bet, and opens another one.
  void SplitPot(const PokerPlayerInfo& playerToSplitAt);
  /// Rebuilds all pots from the players' bets: one for each amount at which a player is all-in,
  /// then the open one. Bets of folded players stay in the pots.
  void AddToPot();
};
