#pragma once

#include <vector>

#include "engine/base/random.h"
#include "hands/card_info.h"

/// A deck. Cards are drawn with the random source of the table. If the deck is empty, a drawn card
/// has the numbers 0.
struct PokerCardData {
  std::vector<CardInfo> Deck;
  std::vector<CardInfo> ExcludedCards;  // left out by Fill()

  /// Fills the deck with all cards from a value on.
  void Fill(int minValue = 2);

  std::vector<CardInfo> GetPlayerCards(RandomSource& source) { return GetCards(2, source); }
  std::vector<CardInfo> GetCards(int amount, RandomSource& source);
  CardInfo GetCard(int value, int suit);  // draws a certain card
};
