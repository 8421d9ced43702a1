#include "localserver/blackjack_rules.h"

#include <algorithm>

namespace {
constexpr size_t maxHands = 4;

int PointsOf(const CardInfo& card) {
  return card.value() == CardType::ACE ? 1 : std::min(card.value(), 10);
}
BlackjackHand& At(BlackjackRound& round, int hand) { return round.hands.at(size_t(hand - 1)); }
const BlackjackHand& At(const BlackjackRound& round, int hand) {
  return round.hands.at(size_t(hand - 1));
}
int TotalOf(const BlackjackHand& hand) { return ValueOf(hand.cards).best(); }
}  // namespace

BlackjackValue ValueOf(const std::vector<CardInfo>& cards) {
  int low = 0;
  for (const CardInfo& card : cards) low += PointsOf(card);
  const bool hasAce = std::ranges::count(cards, CardType::ACE, &CardInfo::value) > 0;
  return {hasAce ? low + 10 : low, low};
}

BlackjackRound Deal(int64_t bet, const DrawCard& draw) {
  BlackjackRound round;
  round.hands.emplace_back().bet = bet;
  for (int i = 0; i < 2; ++i) {
    round.hands[0].cards.push_back(draw());
    round.dealer.push_back(draw());
  }
  return round;
}
bool IsBlackjack(const BlackjackRound& round, int hand) {
  if (hand > 0 && round.hands.size() > 1) return false;
  const std::vector<CardInfo>& cards = hand == 0 ? round.dealer : At(round, hand).cards;
  return cards.size() == 2 && ValueOf(cards).best() == 21;
}
bool IsOverAtOnce(const BlackjackRound& round) {
  return IsBlackjack(round, 0) || IsBlackjack(round, 1);
}

int HandToPlay(const BlackjackRound& round) {
  const auto waits = [](const BlackjackHand& hand) { return !hand.isDone && TotalOf(hand) < 21; };
  const auto hand = std::ranges::find_if(round.hands, waits);
  return hand == round.hands.end() ? 0 : int(hand - round.hands.begin()) + 1;
}
BlackjackOptions OptionsOf(const BlackjackRound& round, int hand) {
  const std::vector<CardInfo>& cards = At(round, hand).cards;
  const bool isFresh = cards.size() == 2;
  return {.hit = true,
          .stand = true,
          .isDouble = isFresh,
          .split =
              isFresh && PointsOf(cards[0]) == PointsOf(cards[1]) && round.hands.size() < maxHands};
}
void Hit(BlackjackRound& round, int hand, const DrawCard& draw) {
  At(round, hand).cards.push_back(draw());
}
void Stand(BlackjackRound& round, int hand) { At(round, hand).isDone = true; }
void Double(BlackjackRound& round, int hand, const DrawCard& draw) {
  At(round, hand).bet *= 2;
  Hit(round, hand, draw);
  Stand(round, hand);
}
int Split(BlackjackRound& round, int hand, const DrawCard& draw) {
  BlackjackHand second{.cards = {At(round, hand).cards.back()}, .bet = At(round, hand).bet};
  At(round, hand).cards.back() = draw();
  second.cards.push_back(draw());
  round.hands.push_back(std::move(second));
  return int(round.hands.size());
}

bool IsDealerNeeded(const BlackjackRound& round) {
  return std::ranges::any_of(round.hands,
                             [](const BlackjackHand& hand) { return TotalOf(hand) <= 21; });
}
void PlayDealer(BlackjackRound& round, const DrawCard& draw) {
  if (IsOverAtOnce(round)) return;
  while (ValueOf(round.dealer).best() < 17) round.dealer.push_back(draw());
}

int64_t PaybackOf(const BlackjackRound& round, int hand) {
  const BlackjackHand& own = At(round, hand);
  const int total = TotalOf(own), dealers = ValueOf(round.dealer).best();
  const bool isNatural = IsBlackjack(round, hand), isDealers = IsBlackjack(round, 0);
  if (total > 21) return 0;
  if (isNatural != isDealers) return isNatural ? own.bet + own.bet * 3 / 2 : 0;
  if (dealers > 21 || total > dealers) return 2 * own.bet;
  return total == dealers ? own.bet : 0;
}
