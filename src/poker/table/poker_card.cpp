#include "poker/table/poker_card.h"

std::string PokerCard::ToString() const {
  return std::string("[suit=") + GetSuitChar() + ", value=" + std::to_string(value_) + "]";
}

std::vector<PokerCard> ReadCards(const Json& list) {
  std::vector<PokerCard> cards;
  for (const Json& card : list.items()) cards.emplace_back(card);
  return cards;
}
