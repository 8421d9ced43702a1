#include "poker/table/chance_calculator_proxy.h"

#include <algorithm>

#include "hands/hand_feel.h"
#include "hands/poker_hand_data.h"

namespace {
std::vector<CardInfo> CardInfos(const std::vector<PokerCard>& cards) {
  std::vector<CardInfo> infos;
  for (const PokerCard& card : cards)  // the server may send any number
    infos.emplace_back(std::min(card.valueNumber(), 13) + 2, card.suitNumber());
  return infos;
}
}  // namespace

std::string ChanceCalculatorProxy::GetBestHand(const std::vector<PokerCard>& playerCards,
                                               const std::vector<PokerCard>& tableCards) {
  const PokerHandInfo hand =
      PokerHandData::GetHandValue(CardInfos(tableCards), CardInfos(playerCards));
  return std::string(Hands::NameOf(hand.HandValue).key);
}
int ChanceCalculatorProxy::GetBestHandPercentage(const std::vector<PokerCard>& playerCards,
                                                 const std::vector<PokerCard>& tableCards,
                                                 int players, std::string_view round) {
  const auto rankings = ChanceCalculator::getInfo(players, round, CardSet(CardInfos(playerCards)),
                                                  CardSet(CardInfos(tableCards)));
  const int category = Hands::processRanking(rankings).possCat;
  return Hands::combineFeelAndPossibility(category, category, round);
}
