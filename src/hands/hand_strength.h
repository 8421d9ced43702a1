#pragma once

#include <compare>
#include <cstdint>
#include <vector>

#include "hands/card_set.h"
#include "hands/hand_names.h"

/// What 2 to 7 cards are worth: the greater wins, equal ones split. More cards throw, and fewer are
/// worth less than any hand.
class HandStrength {
 public:
  HandStrength() = default;
  explicit HandStrength(CardSet cards);

  Hands::HandValue rank() const { return Hands::HandValue(number_ >> 12); }
  /// For tables: below 65,536, with gaps.
  uint16_t number() const { return number_; }

  friend auto operator<=>(const HandStrength&, const HandStrength&) = default;

 private:
  uint16_t number_ = 0;
};

/// The best five of cards that make a hand of this rank, or all when they are fewer: first those
/// that form it, then the kickers. One card alone makes none.
std::vector<CardInfo> HandCards(CardSet cards, Hands::HandValue rank);
