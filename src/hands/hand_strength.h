#pragma once

#include <compare>
#include <cstdint>
#include <vector>

#include "hands/card_set.h"
#include "hands/hand_names.h"

/// The strength of 2 to 7 cards: the greater one wins, equal ones split the pot. The constructor
/// throws for more cards. Fewer are weaker than any hand.
class HandStrength {
 public:
  HandStrength() = default;
  explicit HandStrength(CardSet cards);

  Hands::HandValue rank() const { return Hands::HandValue(number_ >> 12); }
  /// An index for tables: below 65,536, with gaps.
  uint16_t number() const { return number_; }

  friend auto operator<=>(const HandStrength&, const HandStrength&) = default;

 private:
  uint16_t number_ = 0;
};

/// Returns the best five of cards that make a hand of this rank, or all if there are fewer: first
/// those that form it, then the kickers. A single card makes none.
std::vector<CardInfo> HandCards(CardSet cards, Hands::HandValue rank);
