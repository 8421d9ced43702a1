#pragma once

#include <string>
#include <vector>

#include "engine/data/json.h"

/// A playing card. An unknown card has -1 as suit and value. Other numbers are kept as the server
/// sends them, even outside the enums: a dealer's face-down card has the value 13.
class PokerCard {
 public:
  enum class CardSuit { UNKNOWN = -1, CLUBS, DIAMONDS, HEARTS, SPADES };
  enum class CardValue {
    UNKNOWN = -1,
    TWO,
    THREE,
    FOUR,
    FIVE,
    SIX,
    SEVEN,
    EIGHT,
    NINE,
    TEN,
    JACK,
    QUEEN,
    KING,
    ACE
  };

  PokerCard() = default;
  PokerCard(int newSuit, int newValue) : suit_(newSuit), value_(newValue) {}
  explicit PokerCard(const Json& record)  // an unknown card without "suit" or "value"
      : PokerCard(record.Has("suit") && record.Has("value")
                      ? PokerCard(record["suit"].As<int>(), record["value"].As<int>())
                      : PokerCard()) {}

  CardSuit suit() const { return CardSuit(suit_); }
  CardValue value() const { return CardValue(value_); }
  int suitNumber() const { return suit_; }
  int valueNumber() const { return value_; }

  char GetSuitChar() const { return suit_ >= 0 && suit_ <= 3 ? "CDHS"[suit_] : 'X'; }
  std::string ToString() const;  // "[suit=H, value=12]"

  friend bool operator==(const PokerCard&, const PokerCard&) = default;

 private:
  int suit_ = -1;
  int value_ = -1;
};
/// Reads a list of cards. Incomplete records become unknown cards, so the others keep their places.
std::vector<PokerCard> ReadCards(const Json& list);
/// Returns an unknown card if the list is too short.
PokerCard CardAt(const std::vector<PokerCard>& cards, size_t place);
