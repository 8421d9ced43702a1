#include "poker/table/poker_card.h"

std::string PokerCard::ToString() const {
  return std::string("[suit=") + GetSuitChar() + ", value=" + std::to_string(value_) + "]";
}

std::vector<PokerCard> ReadCards(const Json& list) {
  return {list.items().begin(), list.items().end()};
}
PokerCard CardAt(const std::vector<PokerCard>& cards, size_t place) {
  return place < cards.size() ? cards[place] : PokerCard();
}
