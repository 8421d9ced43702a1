// Compares the client's tables for ranking hands to a plain evaluator, which counts values and
// suits and then tries the ranks from the top.

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <vector>

#include "engine/base/random.h"
#include "hands/hand_strength.h"
#include "hands/poker_card_data.h"
#include "measure.h"

namespace {
constexpr double minRatio = 12;
constexpr int handCount = 20'000, runs = 100;

/// Returns the highest value of a straight; 0 if there is none.
int StraightOf(const std::array<int, 15>& counts) {
  for (int top = 14; top >= 5; --top) {
    int length = 0;
    while (length < 5 && counts[size_t(top - length == 1 ? 14 : top - length)] > 0) ++length;
    if (length == 5) return top;
  }
  return 0;
}
/// Appends up to `amount` values to a number, as digits: the highest ones of which the hand has at
/// least `least` cards. Each is then used up.
int WithValues(int number, std::array<int, 15>& counts, int least, int amount) {
  for (size_t value = 14; value >= 2 && amount > 0; --value) {
    if (counts[value] < least) continue;
    counts[value] = 0;
    number = number * 15 + int(value);
    --amount;
  }
  while (amount-- > 0) number *= 15;
  return number;
}

template <size_t size>
int PlainStrength(const std::array<CardInfo, size>& cards) {
  std::array<int, 15> values{};
  std::array<int, 4> suits{};
  for (const CardInfo& card : cards) {
    ++values[size_t(card.value())];
    ++suits[size_t(card.suit())];
  }
  const auto flush = std::ranges::find_if(suits, [](int count) { return count >= 5; });
  std::array<int, 15> suited{};
  if (flush != suits.end()) {
    for (const CardInfo& card : cards)
      if (card.suit() == flush - suits.begin()) ++suited[size_t(card.value())];
    if (const int top = StraightOf(suited)) return (8 * 15 + top) * 50'625;
  }
  std::array<int, 5> groups{};  // the number of values of which the hand has so many cards
  for (size_t value = 2; value <= 14; ++value) ++groups[size_t(values[value])];
  if (groups[4] > 0) return WithValues(WithValues(7, values, 4, 1), values, 1, 1) * 3'375;
  if (groups[3] > 1 || (groups[3] > 0 && groups[2] > 0))
    return WithValues(WithValues(6, values, 3, 1), values, 2, 1) * 3'375;
  if (flush != suits.end()) return WithValues(5, suited, 1, 5);
  if (const int top = StraightOf(values)) return (4 * 15 + top) * 50'625;
  if (groups[3] > 0) return WithValues(WithValues(3, values, 3, 1), values, 1, 2) * 225;
  if (groups[2] > 1) return WithValues(WithValues(2, values, 2, 2), values, 1, 1) * 225;
  if (groups[2] > 0) return WithValues(WithValues(1, values, 2, 1), values, 1, 3) * 15;
  return WithValues(0, values, 1, 5);
}

/// Returns the time for one hand in nanoseconds, from the fastest of many runs, which was disturbed
/// least by other work.
template <class Hands, class Rank>
double Nanoseconds(const Hands& hands, const Rank& rank) {
  double least = 1e9;
  for (int run = 0; run < runs; ++run) {
    int sum = 0;
    const double milliseconds = Milliseconds([&] {
      for (const auto& hand : hands) sum ^= rank(hand);
    });
    if (sum == -1) std::abort();  // so that the sum isn't optimised away
    least = std::min(least, milliseconds * 1e6 / handCount);
  }
  return least;
}

template <size_t size>
bool Compare(RandomSource& source) {
  std::vector<std::array<CardInfo, size>> hands(handCount);
  for (auto& hand : hands) {
    PokerCardData deck;
    deck.Fill();
    std::ranges::copy(deck.GetCards(size, source), hand.begin());
  }
  for (size_t i = 1; i < hands.size(); ++i) {
    const auto plain = PlainStrength(hands[i]) <=> PlainStrength(hands[i - 1]);
    if (plain != (HandStrength(CardSet(hands[i])) <=> HandStrength(CardSet(hands[i - 1]))))
      return fmt::print("the two disagree\n"), false;
  }
  const double plain = Nanoseconds(hands, [](const auto& hand) { return PlainStrength(hand); });
  const double tables =
      Nanoseconds(hands, [](const auto& hand) { return HandStrength(CardSet(hand)).number(); });
  fmt::print("{} cards: plain {:5.1f} ns, tables {:4.1f} ns, {:.1f} times as fast (at least {})\n",
             size, plain, tables, plain / tables, minRatio);
  return plain / tables >= minRatio;
}
}  // namespace

int main() {
  const double first = Milliseconds([] { return HandStrength(CardSet()); });
  fmt::print("the first hand makes the tables: {:.1f} ms (at most 20)\n", first);
  RandomSource source(1);
  const bool five = Compare<5>(source);
  return Compare<7>(source) && five && first < 20 ? 0 : 1;
}
