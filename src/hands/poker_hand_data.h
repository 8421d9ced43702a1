#pragma once

#include <vector>

#include "engine/base/ref.h"
#include "engine/base/shared.h"
#include "hands/hand_strength.h"

struct PokerPlayerInfo;

/// A hand that cards make.
struct PokerHandInfo {
  Ref<PokerPlayerInfo> PlayerInfo;  // whose it is, if it is compared
  int64_t AmountPlayerGets = 0;
  HandStrength Strength;
  Hands::HandValue HandValue = Hands::HandValue::HIGH_CARD;
  std::vector<CardInfo> CardsForResult;  // that form it
  std::vector<CardInfo> SideCards;       // its kickers
};

struct PokerHandData {
  /// The best hand of up to seven cards. One card alone makes none.
  static PokerHandInfo GetHandValue(const std::vector<CardInfo>& tableCards,
                                    const std::vector<CardInfo>& playerCards);
  /// The best of the players' hands; several split. Each player keeps his own as his last result.
  static std::vector<PokerHandInfo> GetWinners(const std::vector<Shared<PokerPlayerInfo>>& players,
                                               const std::vector<CardInfo>& tableCards);
  static void LogValues(const PokerHandInfo& hand);
};
