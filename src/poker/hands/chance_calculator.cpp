#include "poker/hands/chance_calculator.h"

#include <algorithm>

#include "poker/hands/hand_strength.h"

namespace {
using Hands::HandValue;

constexpr int anySuit = -1;

/// How many ways there are to take up to seven cards out of a number of them.
constexpr auto waysToTake = [] {
  std::array<std::array<double, 8>, 53> ways{};
  ways[0][0] = 1;
  for (size_t cards = 1; cards < ways.size(); ++cards)
    for (size_t taken = 0; taken < 8; ++taken)
      ways[cards][taken] = ways[cards - 1][taken] + (taken > 0 ? ways[cards - 1][taken - 1] : 0);
  return ways;
}();
double Ways(int taken, int cards) { return waysToTake.at(size_t(cards)).at(size_t(taken)); }

/// What a hand still lacks.
class Lack {
 public:
  /// Needs so many more of the cards that the deck still has.
  void Add(int cards, int outs) {
    if (cards <= 0) return;
    ways_ *= Ways(cards, outs);
    cards_ += cards;
  }
  bool IsNothing() const { return cards_ == 0; }
  /// That all of it comes, in percent.
  double Chance(int coming, int deck) const {
    if (IsNothing()) return 100;
    if (cards_ > coming || coming > deck) return 0;
    return ways_ * Ways(coming - cards_, deck - cards_) * 100 / Ways(coming, deck);
  }

 private:
  double ways_ = 1;
  int cards_ = 0;
};

/// Fills in the chances of one rank, from its best hand down to the first that is there already.
struct Search {
  CardSet used, cards;
  int hidden;  // of the player's own cards
  int coming;  // with the hidden ones
  HandFunctionRO& result;

  /// Says whether there is such a hand already.
  bool Find(HandValue rank) {
    switch (rank) {
      case HandValue::ROYAL_FLUSH:
        return FindStraights({0, 1, 2, 3}, 14, 14);
      case HandValue::STRAIGHT_FLUSH:
        return FindStraights({0, 1, 2, 3}, 13, 5);
      case HandValue::FOUR_OF_A_KIND:
        return FindSameKind(4);
      case HandValue::FULL_HOUSE:
        return FindTwoGroups(3, 2, coming);
      case HandValue::FLUSH:
        return FindFlushes();
      case HandValue::STRAIGHT:
        return FindStraights({anySuit}, 14, 5);
      case HandValue::THREE_OF_KIND:
        return FindSameKind(3);
      case HandValue::TWO_PAIR:
        return FindTwoGroups(2, 2, coming);
      case HandValue::PAIR:
        return FindSameKind(2);
      case HandValue::HIGH_CARD:
        return FindTwoGroups(1, 1, hidden);  // the table's don't count
    }
    return false;
  }

 private:
  int Held(int value, int suit = anySuit) const {
    return suit == anySuit ? cards.Count(value) : cards.Has({value, suit});
  }
  int Outs(int value, int suit = anySuit) const {
    return suit == anySuit ? 4 - used.Count(value) : !used.Has({value, suit});
  }
  double Chance(const Lack& lack, int cardsToCome) const {
    return lack.Chance(cardsToCome, 52 - used.Count());
  }
  void Put(int value, double chance) {
    auto& row = result.chances[size_t(value)];
    row[0] += chance;
    row[1] = -1;
    result.chances[0][0] += chance;
  }

  bool FindSameKind(int size) {
    for (int value = 14; value >= 2; --value) {
      Lack lack;
      lack.Add(size - Held(value), Outs(value));
      Put(value, Chance(lack, coming));
      if (lack.IsNothing()) return true;
    }
    return false;
  }

  bool FindTwoGroups(int size, int secondSize, int cardsToCome) {
    for (int value = 14; value >= 2; --value)
      for (int second = size == secondSize ? value - 1 : 14; second >= 2; --second) {
        if (second == value) continue;
        Lack lack;
        lack.Add(size - Held(value), Outs(value));
        lack.Add(secondSize - Held(second), Outs(second));
        const double chance = Chance(lack, cardsToCome);
        auto& row = result.chances[size_t(value)];
        row[size_t(second)] = chance;
        row[0] += chance;
        result.chances[0][0] += chance;
        if (!lack.IsNothing()) continue;
        std::vector<int>& values = result.found.foundHand;
        values = {value, second};
        values.insert(values.end(), size_t(size - 1), value);
        values.insert(values.end(), size_t(secondSize - 1), second);
        return true;
      }
    return false;
  }

  bool FindStraights(std::initializer_list<int> suits, int highest, int lowest) {
    bool found = false;
    for (const int suit : suits) {
      std::array<unsigned, 15> missing{};  // values, by the highest of their straight
      for (int top = highest; top >= lowest; --top) {
        Lack lack;
        unsigned& own = missing[size_t(top)];
        for (int value = top; value > top - 5; --value) {
          const int card = value == 1 ? CardType::ACE : value;
          if (Held(card, suit)) continue;
          own |= 1u << card;
          lack.Add(1, Outs(card, suit));
        }
        // What completes a higher straight, too, has been counted for that one.
        const bool isCounted = !lack.IsNothing() && std::ranges::count(missing, own) > 1;
        Put(top, isCounted ? 0 : Chance(lack, coming));
        if (!lack.IsNothing()) continue;
        found = true;
        lowest = top + 1;  // of another suit only a higher one counts
      }
    }
    return found;
  }

  bool FindFlushes() {
    bool found = false;
    double total = 0;
    int lowest = 6;
    for (int suit = 0; suit < 4; ++suit) {
      const unsigned held = cards.Values(suit), outs = ~used.Values(suit) & 0x1FFF;
      const int missing = 5 - std::popcount(held);
      Lack any;
      any.Add(missing, std::popcount(outs));
      total += Chance(any, coming);
      for (int top = 14; top >= std::max(lowest, int(std::bit_width(held)) + 1); --top) {
        const unsigned card = 1u << (top - 2);
        const bool isHeld = held & card;
        if (!isHeld && !(outs & card)) continue;
        Lack lack;
        lack.Add(!isHeld, 1);
        lack.Add(missing - !isHeld, std::popcount(outs & (card - 1)));
        Put(top, Chance(lack, coming));
        if (!lack.IsNothing()) continue;
        found = true;
        lowest = top + 1;
      }
    }
    result.chances[0][0] = total;
    return found;
  }
};
}  // namespace

HandPercentagesRO ChanceCalculator::getHandPercentages(CardSet cards, int hidden,
                                                       int coming) const {
  HandPercentagesRO all;
  for (size_t rank = all.ranks.size(); rank-- > 0;) {
    HandFunctionRO& result = all.ranks[rank].emplace();
    result.functionName = Hands::handNames[rank].english;
    const bool found = Search{used_, cards, hidden, hidden + coming, result}.Find(HandValue(rank));
    result.chances[0][1] = -1;
    all.totalPercentages[rank] = result.chances[0][0];
    if (!found) continue;

    auto& [values, handCards, amount] = result.found;
    handCards = HandCards(cards, HandValue(rank));
    amount = Hands::handNames[rank].cards;
    for (size_t i = values.size(); i < handCards.size(); ++i)
      values.push_back(handCards[i].value());
    values.insert(values.begin(), int(rank));
    all.found = result.found;
    break;
  }
  return all;
}
std::vector<HandPercentagesRO> ChanceCalculator::getPercentage(std::string_view round,
                                                               CardSet cards, int hidden) const {
  using Hands::States;
  std::vector<int> coming = {0};
  if (round == States::PREFLOP) coming = {0, 5};
  if (round == States::FLOP) coming = {1, 2};
  if (round == States::TURN) coming = {1};
  std::vector<HandPercentagesRO> all;
  for (const int amount : coming) all.push_back(getHandPercentages(cards, hidden, amount));
  return all;
}
HandPercentagesRO ChanceCalculator::getBestHand(CardSet cards) {
  return ChanceCalculator(cards).getHandPercentages(cards, 0, 0);
}
