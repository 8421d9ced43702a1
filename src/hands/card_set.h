#pragma once

#include <bit>
#include <span>

#include "hands/card_info.h"

/// A set of cards. Anything that isn't a card is left out.
class CardSet {
 public:
  constexpr CardSet() = default;
  constexpr explicit CardSet(std::span<const CardInfo> cards) {
    for (const CardInfo& card : cards) bits_ |= uint64_t(1) << card.number_;
    bits_ &= ~uint64_t(1);
  }

  constexpr int Count() const { return std::popcount(bits_); }
  /// Returns how many cards have a value.
  constexpr int Count(int value) const {
    return std::popcount(bits_ >> value & 0x1'0001'0001'0001);
  }
  constexpr bool Has(const CardInfo& card) const { return bits_ >> card.number_ & 1; }
  /// Returns a bit for each value of a suit, the lowest for the two.
  constexpr unsigned Values(int suit) const { return bits_ >> (suit * 16 + 2) & 0x1FFF; }
  constexpr CardSet OfSuit(int suit) const {
    return CardSet(bits_ & uint64_t(0xFFFF) << suit * 16);
  }

  friend constexpr CardSet operator|(CardSet a, CardSet b) { return CardSet(a.bits_ | b.bits_); }
  friend constexpr bool operator==(CardSet, CardSet) = default;

 private:
  constexpr explicit CardSet(uint64_t bits) : bits_(bits) {}

  uint64_t bits_ = 0;
};
