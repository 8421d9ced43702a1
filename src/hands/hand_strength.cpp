#include "hands/hand_strength.h"

#include <algorithm>
#include <stdexcept>

namespace {
using Hands::HandValue;

constexpr size_t valueCount = 13;
constexpr int maxCards = 7;
using ValueCounts = std::array<int, valueCount>;  // how many cards of each value, from the two on

/// Returns the highest value of the best straight in a set of values; 0 if there is none.
int StraightTop(unsigned values) {
  const unsigned run = values << 1 | values >> 12;  // the ace also lies below the two
  const unsigned lowest = run & run >> 1 & run >> 2 & run >> 3 & run >> 4;
  return lowest ? std::bit_width(lowest) + 4 : 0;
}

/// Calls `use` with every combination of so many cards, ignoring suits.
void ForEachHand(int cards, const auto& use, ValueCounts& counts, size_t value) {
  if (cards == 0) return use(counts);
  if (value == valueCount) return;
  for (int count = 0; count <= std::min(cards, 4); ++count) {
    counts[value] = count;
    ForEachHand(cards - count, use, counts, value + 1);
  }
  counts[value] = 0;
}
void ForEachHand(int cards, const auto& use) {
  ValueCounts counts{};
  ForEachHand(cards, use, counts, 0);
}

/// How many cards of one value a rank needs, and how many of a second value.
using Groups = std::array<int, 2>;
constexpr std::array<Groups, 10> groupsOfRanks = {
    {{1, 1}, {2, 1}, {2, 2}, {3, 1}, {1, 1}, {1, 1}, {3, 2}, {4, 1}, {1, 1}, {1, 1}}};

/// Returns a number that grows with the strength of up to five cards: the rank from bit 20 on, and
/// below that their values, the most frequent first.
unsigned OrderOf(const ValueCounts& counts, bool suited) {
  std::array<int, 5> groups{};
  size_t found = 0;
  unsigned order = 0, values = 0;
  for (int size = 4; size > 0; --size)
    for (size_t value = valueCount; value-- > 0;) {
      if (counts[value] != size) continue;
      values |= 1u << value;
      order |= unsigned(value + 2) << (16 - 4 * found);
      groups[found++] = size;
    }
  const Groups largest{groups[0], std::max(groups[1], 1)};
  HandValue rank =
      suited ? HandValue::FLUSH
             : HandValue(std::ranges::find(groupsOfRanks, largest) - groupsOfRanks.begin());
  if (const int top = StraightTop(values)) {
    rank = !suited                ? HandValue::STRAIGHT
           : top == CardType::ACE ? HandValue::ROYAL_FLUSH
                                  : HandValue::STRAIGHT_FLUSH;
    order = unsigned(top);
  }
  return unsigned(rank) << 20 | order;
}

/// The strength of every hand of up to seven cards.
///
/// Without a flush, only the values count. The number of cards of each value is a digit, to the
/// base of five, of one of two numbers: the number for the values above eight selects a row of the
/// table, the other one a place in that row. Every card adds its share to these numbers. So there
/// is one key for each set of values in a suit, and the sum of the four suits' keys is the position
/// of the hand. A hand has a flush in one suit at most, and then nothing better, so the strength of
/// the flush is a part of that suit's key.
class StrengthTable {
 public:
  StrengthTable() {
    LayOutRows();
    std::vector<unsigned> orders;
    for (int cards = 2; cards <= 5; ++cards)
      ForEachHand(cards, [&](const ValueCounts& counts) {
        orders.push_back(OrderOf(counts, false));
        if (std::ranges::count(counts, 1) == 5) orders.push_back(OrderOf(counts, true));
      });
    std::ranges::sort(orders);
    orders.erase(std::unique(orders.begin(), orders.end()), orders.end());
    const auto strength = [&](unsigned order) {  // the rank, then the position within the rank
      const auto first = std::ranges::lower_bound(orders, order >> 20 << 20);
      const auto own = std::lower_bound(first, orders.end(), order);
      return uint16_t((order >> 20 << 12) + unsigned(own - first) + 1);
    };
    FillRows(strength);
    FillKeys(strength);
  }

  uint16_t Find(CardSet cards) const {
    uint64_t key = 0;
    for (int suit = 0; suit < 4; ++suit) key += keys_[cards.Values(suit)];
    if ((key & 0xFF) > maxCards) throw std::out_of_range("a hand of more than seven cards");
    return std::max(uint16_t(key >> 48), strengths_[Place(key)]);
  }

 private:
  // Bits 0 to 7 of a key are the number of cards, 8 to 23 the row, 24 to 47 the place in the row,
  // and the others the strength of a flush.
  static constexpr size_t lowValues = 7;
  static constexpr std::array<uint64_t, valueCount> valueKeys = [] {
    std::array<uint64_t, valueCount> keys{};
    for (size_t value = 0; value < valueCount; ++value) {
      uint64_t share = value < lowValues ? 1 << 24 : 1 << 8;
      for (size_t digit = value % lowValues; digit > 0; --digit) share *= 5;
      keys[value] = 1 + share;
    }
    return keys;
  }();
  size_t Place(uint64_t key) const {
    return rows_[key >> 8 & 0xFFFF] + places_[key >> 24 & 0xFFFFFF];
  }

  /// A row begins with the hands with the fewest low cards, and ends before those with too many.
  void LayOutRows() {
    std::vector<int> cards(places_.size());  // the sum of the digits of each number
    for (size_t i = 1; i < cards.size(); ++i) cards[i] = cards[i / 5] + int(i % 5);
    std::array<uint32_t, maxCards + 1> lengths{};
    uint16_t length = 0;
    for (int low = 0; low <= maxCards; ++low) {
      for (size_t i = 0; i < cards.size(); ++i)
        if (cards[i] == low) places_[i] = length++;
      lengths[size_t(maxCards - low)] = length;
    }
    uint32_t start = 0;
    for (size_t i = 0; i < rows_.size(); ++i) {
      if (cards[i] > maxCards) continue;
      rows_[i] = start;
      start += lengths[size_t(cards[i])];
    }
  }
  void FillRows(const auto& strength) {
    for (int cards = 2; cards <= maxCards; ++cards)
      ForEachHand(cards, [&](const ValueCounts& counts) {
        uint64_t key = 0;
        for (size_t value = 0; value < valueCount; ++value)
          key += uint64_t(counts[value]) * valueKeys[value];
        uint16_t& own = strengths_[Place(key)];
        if (cards <= 5) own = strength(OrderOf(counts, false));
        else  // the best hand after leaving out one card
          for (size_t value = 0; value < valueCount; ++value)
            if (counts[value] > 0) own = std::max(own, strengths_[Place(key - valueKeys[value])]);
      });
  }
  void FillKeys(const auto& strength) {
    for (unsigned values = 0; values < keys_.size(); ++values) {
      ValueCounts counts{};
      uint64_t key = 0, flush = 0;
      for (size_t value = 0; value < valueCount; ++value) {
        if (!(values >> value & 1)) continue;
        counts[value] = 1;
        key += valueKeys[value];
        flush = std::max(flush, keys_[values & ~(1u << value)] >> 48);
      }
      if (std::popcount(values) == 5) flush = strength(OrderOf(counts, true));
      keys_[values] = key | flush << 48;
    }
  }

  std::array<uint64_t, 1 << valueCount> keys_{};
  std::array<uint32_t, 15'625> rows_{};    // where each row begins
  std::array<uint16_t, 78'125> places_{};  // the place within a row
  std::array<uint16_t, 76'155> strengths_{};
};
static_assert(sizeof(StrengthTable) < 512 * 1024);
}  // namespace

HandStrength::HandStrength(CardSet cards) {
  static const StrengthTable table;
  number_ = table.Find(cards);
}

std::vector<CardInfo> HandCards(CardSet cards, HandValue rank) {
  std::vector<CardInfo> hand;
  if (cards.Count() < 2) return hand;
  const auto take = [&](int value, int amount) {
    for (int suit = 0; suit < 4 && amount > 0; ++suit) {
      const CardInfo card(value, suit);
      if (!cards.Has(card)) continue;
      hand.push_back(card);
      --amount;
    }
  };
  const bool isSuited = rank == HandValue::FLUSH || rank >= HandValue::STRAIGHT_FLUSH;
  for (int suit = 0; suit < 4 && isSuited; ++suit)
    if (cards.OfSuit(suit).Count() >= 5) cards = cards.OfSuit(suit);

  if (rank == HandValue::STRAIGHT || rank >= HandValue::STRAIGHT_FLUSH) {
    unsigned values = 0;
    for (int suit = 0; suit < 4; ++suit) values |= cards.Values(suit);
    const int top = StraightTop(values);
    for (int value = top; value > top - 5; --value) take(value == 1 ? CardType::ACE : value, 1);
    return hand;
  }
  unsigned taken = 0;  // each value can only form one group
  for (size_t group = 0; hand.size() < 5; ++group) {
    const int size = group < 2 ? groupsOfRanks.at(size_t(rank))[group] : 1;
    int value = CardType::ACE;
    while (value >= 2 && (taken >> value & 1 || cards.Count(value) < size)) --value;
    if (value < 2) break;
    taken |= 1u << value;
    take(value, size);
  }
  return hand;
}
