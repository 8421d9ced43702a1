#include "hands/hand_strength.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "hands/cards.h"
#include "hands/chance_calculator.h"
#include "hands/poker_hand_data.h"

namespace {
const std::vector<CardSet> deck = [] {
  std::vector<CardSet> cards;
  for (int suit = 0; suit < 4; ++suit)
    for (int value = 2; value <= 14; ++value)
      cards.emplace_back(std::vector{CardInfo(value, suit)});
  return cards;
}();

/// Counts the hands of each strength that can be made with so many more cards.
template <int cards>
void CountHands(std::vector<int>& counts, CardSet hand = {}, size_t end = 52) {
  for (size_t i = cards - 1; i < end; ++i)
    if constexpr (cards == 1) ++counts[HandStrength(hand | deck[i]).number()];
    else CountHands<cards - 1>(counts, hand | deck[i], i);
}
std::vector<int> CountRanks(const std::vector<int>& counts) {
  std::vector<int> ranks(10);
  for (size_t number = 0; number < counts.size(); ++number)
    if (counts[number] > 0) ranks.at(number >> 12) += counts[number];
  return ranks;
}
}  // namespace

TEST(HandStrength, FindsTheKnownNumberOfHandsOfEachRank) {
  std::vector<int> five(1 << 16), seven(1 << 16);
  CountHands<5>(five);
  EXPECT_EQ(CountRanks(five),
            (std::vector{1'302'540, 1'098'240, 123'552, 54'912, 10'200, 5'108, 3'744, 624, 36, 4}));
  EXPECT_EQ(five.size() - size_t(std::ranges::count(five, 0)), 7'462u);
  CountHands<7>(seven);
  EXPECT_EQ(CountRanks(seven),
            (std::vector{23'294'460, 58'627'800, 31'433'400, 6'461'620, 6'180'020, 4'047'644,
                         3'473'184, 224'848, 37'260, 4'324}));
  EXPECT_EQ(seven.size() - size_t(std::ranges::count(seven, 0)), 4'824u);
}

TEST(HandStrength, OrdersHands) {
  const char* const rising[] = {"",
                                "3c 2d",
                                "7c 5d 4h 3s 2c",
                                "Kc Qd",
                                "Ac 2d",
                                "Ac 2d 3h",
                                "Ac Kd Qh Js 9c 3d 2h",
                                "2c 2d",
                                "2c 2d 5h 4s 3c",
                                "Kc Kd Ah 3s 2c",
                                "Ac Ad 4h 3s 2c",
                                "3c 3d 2h 2s 4c",
                                "Kc Kd 9h 9s 5c 5d 2h",
                                "Kc Kd 9h 9s 6c",
                                "Kc Kd Th Ts 2c",
                                "2c 2d 2h 4s 3c",
                                "Ac Ad Ah 3s 2c",
                                "Ac 2d 3h 4s 5c Kd",
                                "2d 3h 4s 5c 6c Ad",
                                "Tc Jd Qh Ks Ac",
                                "7c 5c 4c 3c 2c",
                                "Ac 6c 4c 3c 2c Ad Ah",
                                "2c 2d 2h 3s 3c",
                                "Kc Kd Kh 2s 2c",
                                "Kc Kd Kh Qs Qc Qd 2h",
                                "2c 2d 2h 2s 3c",
                                "2c 2d 2h 2s Ac Ad Ah",
                                "Ad 2d 3d 4d 5d",
                                "2d 3d 4d 5d 6d As Ac",
                                "Ks Qs Js Ts 9s Ad",
                                "Ah Kh Qh Jh Th 9h 2c"};
  HandStrength last;
  for (const char* hand : rising) {
    const HandStrength strength{CardSet(Cards(hand))};
    if (*hand) EXPECT_GT(strength, last) << hand;
    last = strength;
  }
  EXPECT_EQ(HandStrength(CardSet(Cards("Ac Kd 9h 8s 7c 3d 2h"))),
            HandStrength(CardSet(Cards("Ad Kh 9c 8d 7s 5d 4h"))));
  EXPECT_THROW(HandStrength(CardSet(Cards("2c 3c 4c 5c 6c 7c 8c 9c"))), std::out_of_range);
}

TEST(HandStrength, AgreesWithTheChanceCalculator) {
  std::mt19937 random(1);
  for (int i = 0; i < 50'000; ++i) {
    CardSet cards;
    while (cards.Count() < 2 + i % 6) cards = cards | deck[random() % 52];
    const int rank = int(HandStrength(cards).rank());
    ASSERT_EQ(ChanceCalculator::getBestHand(cards).found.foundHand.at(0), rank)
        << Text(HandCards(cards, Hands::HandValue(rank)));
  }
}

TEST(HandNames, MapTheServersWordsToTextKeys) {
  EXPECT_EQ(Hands::KeyOf("quads"), "handranks_fourofkind");
  EXPECT_EQ(Hands::KeyOf("Pair"), "");
}

TEST(PokerHandData, SeparatesTheHandFromItsKickers) {
  struct Case {
    const char *table, *own, *key, *result, *side;
  };
  for (const auto& [table, own, key, result, side] : std::initializer_list<Case>{
           {"3h 4s 5c Kd", "Ac 2d", "straight", "5c 4s 3h 2d Ac", ""},
           {"3h 4s 5c 6d", "Ac 2d", "straight", "6d 5c 4s 3h 2d", ""},
           {"Ah Kh Qh 9h 2c", "Jh Th", "royalflush", "Ah Kh Qh Jh Th", ""},
           {"Ks Qs Js 9s", "Ad Ts", "straightflush", "Ks Qs Js Ts 9s", ""},
           {"5d 4d 3d 9c Ks", "2d Ad", "straightflush", "5d 4d 3d 2d Ad", ""},
           {"Kc 9c 7c 5c 4c", "3c 6d", "flush", "Kc 9c 7c 5c 4c", ""},
           {"9s 8h 7h 6h 5h", "2h Ad", "flush", "8h 7h 6h 5h 2h", ""},
           {"7c 7d 7h Kh 4s", "4d 4c", "fullhouse", "7c 7d 7h 4c 4d", ""},
           {"5c 5d 9h 9s Kd", "5h Kc", "fullhouse", "5c 5d 5h Kc Kd", ""},
           {"Ah As 2c 2d 2h", "Ac Ad", "fourofkind", "Ac Ad Ah As", "2c"},
           {"Kc 9d 9h 5s 5c", "Kd 2h", "twopair", "Kc Kd 9d 9h", "5c"},
           {"8c 8d 8s 2d", "Ac 3d", "threeofakind", "8c 8d 8s", "Ac 3d"},
           {"7c 4h 2s", "As Ad", "pair", "Ad As", "7c 4h 2s"},
           {"", "9h 9c", "pair", "9c 9h", ""},
           {"", "9h Jc", "highcard", "Jc", "9h"},
           {"", "9h", "highcard", "", ""},
           {"", "", "highcard", "", ""},
           {"9h -- 9h", "9h --", "highcard", "", ""},
       }) {
    const PokerHandInfo hand = PokerHandData::GetHandValue(Cards(table), Cards(own));
    EXPECT_EQ(Hands::NameOf(hand.HandValue).key, std::string("handranks_") + key) << table;
    EXPECT_EQ(Text(hand.CardsForResult), result);
    EXPECT_EQ(Text(hand.SideCards), side);
  }
}
