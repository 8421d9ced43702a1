#include "hands/poker_hand_data.h"

#include <algorithm>

#include "engine/base/log.h"
#include "hands/poker_player_info.h"

PokerHandInfo PokerHandData::GetHandValue(const std::vector<CardInfo>& tableCards,
                                          const std::vector<CardInfo>& playerCards) {
  const CardSet cards = CardSet(tableCards) | CardSet(playerCards);
  PokerHandInfo hand;
  hand.Strength = HandStrength(cards);
  hand.HandValue = hand.Strength.rank();
  hand.CardsForResult = HandCards(cards, hand.HandValue);
  const size_t forming = std::min(Hands::NameOf(hand.HandValue).cards, hand.CardsForResult.size());
  const auto kickers = hand.CardsForResult.begin() + long(forming);
  hand.SideCards.assign(kickers, hand.CardsForResult.end());
  hand.CardsForResult.erase(kickers, hand.CardsForResult.end());
  return hand;
}

std::vector<PokerHandInfo> PokerHandData::GetWinners(
    const std::vector<Shared<PokerPlayerInfo>>& players, const std::vector<CardInfo>& tableCards) {
  std::vector<PokerHandInfo> winners;
  for (const Shared<PokerPlayerInfo>& player : players) {
    std::string line = ">> Hand cards: ";
    for (const CardInfo& card : player->HandCards) {
      if (&card != &player->HandCards.front()) line += ", ";
      line += "(" + std::to_string(card.value()) + " of " + std::to_string(card.suit()) + ")";
    }
    Log(LogLevel::Info, line);

    PokerHandInfo& hand = player->LastHandResult = GetHandValue(tableCards, player->HandCards);
    hand.PlayerInfo = *player;
    if (!winners.empty() && hand.Strength < winners.front().Strength) continue;
    if (!winners.empty() && hand.Strength > winners.front().Strength) winners.clear();
    winners.push_back(hand);
  }
  return winners;
}

void PokerHandData::LogValues(const PokerHandInfo& hand) {
  const auto list = [](const std::vector<CardInfo>& cards) {
    std::string text;
    for (const CardInfo& card : cards)
      text += "Value: " + std::to_string(card.value()) + ", Suit: " + std::to_string(card.suit()) +
              " | ";
    return text;
  };
  const std::string name = hand.PlayerInfo ? hand.PlayerInfo->Name : "";
  Log(LogLevel::Info, name + ": " + std::string(Hands::NameOf(hand.HandValue).key));
  Log(LogLevel::Info,
      list(hand.CardsForResult) + " ------------- ( " + list(hand.SideCards) + " )");
  Log(LogLevel::Info, "------------------------------");
}
