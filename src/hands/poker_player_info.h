#pragma once

#include <string>
#include <vector>

#include "engine/base/ref.h"
#include "engine/base/shared.h"
#include "hands/poker_hand_data.h"

class Picture;

/// The actions of a player at a table on this machine. Rooms of a server number them differently.
enum class PokerAction { NONE, SMALLBLIND, BIGBLIND, BET, CALL, CHECK, RAISE, ALLIN, FOLD };

/// Playing styles: loose or tight, aggressive or passive.
enum class PlayerTypes { loose_a, thight_a, loose_p, thight_p };

/// A player at a table that runs on this machine.
struct PokerPlayerInfo final : Tracked {
  int PlayerId = 0;
  int64_t TotalChips = 0;
  std::string Name;
  Shared<Picture> avatar;
  int64_t Stack = 0;  // chips at the table
  int SeatIndex = 0;
  std::vector<CardInfo> HandCards;
  PokerAction LastAction = PokerAction::NONE;
  int64_t LastBet = 0;
  int64_t RoundBet = 0;  // in this betting round
  int64_t TotalBet = 0;  // in this hand
  PokerHandInfo LastHandResult;
  int Level = 0;
  PlayerTypes PlayerType = PlayerTypes::loose_a;
  std::vector<PokerAction> AvailableActions;
  int LastRoundPlayed = 0;
  int RoundTimesRaised = 0;
  int TotalTimesRaised = 0;
  bool Folded = false;
  bool AllIn = false;
  bool IsHuman = false;
  Hands::HandValue HandValue = Hands::HandValue::HIGH_CARD;

  void Reset();  // prepares the player for the next hand
  std::string ToString() const;
};
