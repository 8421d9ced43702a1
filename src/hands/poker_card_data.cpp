#include "hands/poker_card_data.h"

#include <algorithm>

void PokerCardData::Fill(int minValue) {
  Deck.clear();
  for (int suit = CardType::CLUBS; suit <= CardType::SPADES; ++suit)
    for (int value = minValue; value <= CardType::ACE; ++value)
      if (std::ranges::count(ExcludedCards, CardInfo(value, suit)) == 0)
        Deck.emplace_back(value, suit);
}

std::vector<CardInfo> PokerCardData::GetCards(int amount, RandomSource& source) {
  std::vector<CardInfo> cards;
  for (; amount > 0; --amount) {
    CardInfo& card = cards.emplace_back();
    if (Deck.empty()) continue;
    const auto drawn = Deck.begin() + source.Below(int(Deck.size()));
    card = *drawn;
    Deck.erase(drawn);
  }
  return cards;
}
CardInfo PokerCardData::GetCard(int value, int suit) {
  const auto found = std::ranges::find(Deck, CardInfo(value, suit));
  if (found == Deck.end()) return {};
  const CardInfo card = *found;
  Deck.erase(found);
  return card;
}
