#pragma once

#include <vector>

#include "engine/base/random.h"
#include "hands/card_info.h"

/// A deck. Draws take their chance from the table's own source; where no card is left they give one
/// with the numbers 0.
struct PokerCardData {
  std::vector<CardInfo> Deck;
  std::vector<CardInfo> ExcludedCards;  // that Fill leaves out

  /// All cards from a value on.
  void Fill(int leastValue = 2);

  std::vector<CardInfo> GetPlayerCards(RandomSource& source) { return GetCards(2, source); }
  std::vector<CardInfo> GetCards(int amount, RandomSource& source);
  CardInfo GetCard(int value, int suit);  // a certain one
};
