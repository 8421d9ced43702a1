#pragma once

#include <vector>

#include "engine/base/ref.h"
#include "engine/base/shared.h"
#include "hands/hand_strength.h"

struct PokerPlayerInfo;

/// The hand that a player's cards make.
struct PokerHandInfo {
  Ref<PokerPlayerInfo> PlayerInfo;  // its player, if hands are compared
  int64_t AmountPlayerGets = 0;
  HandStrength Strength;
  Hands::HandValue HandValue = Hands::HandValue::HIGH_CARD;
  std::vector<CardInfo> CardsForResult;  // the cards that form it
  std::vector<CardInfo> SideCards;       // its kickers
};

struct PokerHandData {
  /// Returns the best hand of up to seven cards. A single card makes none.
  static PokerHandInfo GetHandValue(const std::vector<CardInfo>& tableCards,
                                    const std::vector<CardInfo>& playerCards);
  /// Returns the best of the players' hands; several ones split the pot. Stores each player's hand
  /// as their last result.
  static std::vector<PokerHandInfo> GetWinners(const std::vector<Shared<PokerPlayerInfo>>& players,
                                               const std::vector<CardInfo>& tableCards);
  static void LogValues(const PokerHandInfo& hand);
};
