#pragma once

#include <cstdint>
#include <string>

/// The numbers of the suits, and of the values above ten.
struct CardType {
  static constexpr int CLUBS = 0, DIAMONDS = 1, HEARTS = 2, SPADES = 3;
  static constexpr int JACK = 11, QUEEN = 12, KING = 13, ACE = 14;
};

/// A card, as it is used to rank hands. The numbers are 0 if it isn't one, such as a covered card.
class CardInfo {
 public:
  constexpr CardInfo() = default;
  constexpr CardInfo(int value, int suit)
      : number_(value >= 2 && value <= CardType::ACE && suit >= 0 && suit <= CardType::SPADES
                    ? uint8_t(suit * 16 + value)
                    : 0) {}

  constexpr int value() const { return number_ & 15; }  // 2 to 14, the ace
  constexpr int suit() const { return number_ >> 4; }
  std::string ToString() const {
    return "Value:" + std::to_string(value()) + ", Suit:" + std::to_string(suit());
  }

  friend constexpr bool operator==(const CardInfo&, const CardInfo&) = default;

 private:
  friend class CardSet;

  uint8_t number_ = 0;
};
