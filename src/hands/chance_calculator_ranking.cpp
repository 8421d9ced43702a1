#include <algorithm>

#include "engine/base/text.h"
#include "hands/chance_calculator.h"

namespace {
// The lowest and the highest score of each rank, in rows for two to eight players.
constexpr int minScores[7][10] = {
    {2, 9, 23, 33, 39, 42, 46, 50, 52, 54}, {2, 8, 23, 33, 39, 42, 46, 50, 52, 54},
    {1, 7, 23, 34, 39, 43, 46, 50, 52, 54}, {1, 6, 23, 34, 38, 43, 46, 50, 53, 55},
    {1, 6, 23, 35, 42, 44, 50, 53, 54, 55}, {1, 5, 23, 35, 42, 46, 50, 53, 55, 56},
    {1, 4, 23, 35, 43, 46, 50, 53, 55, 56},
};
constexpr int maxScores[7][10] = {
    {8, 20, 31, 39, 46, 50, 52, 55, 56, 58}, {7, 19, 30, 39, 46, 50, 52, 55, 56, 58},
    {6, 18, 30, 39, 46, 49, 53, 55, 56, 58}, {6, 18, 29, 38, 45, 49, 53, 55, 56, 58},
    {5, 17, 29, 38, 45, 49, 54, 56, 57, 58}, {4, 17, 28, 37, 44, 49, 54, 56, 57, 59},
    {3, 16, 28, 37, 46, 50, 55, 56, 57, 59},
};

/// The weight of each value, from the two to the ace, in a score. There is a row for each rank; the
/// last one is for the full house and all ranks above.
constexpr int valueWeights[7][13] = {
    {5, 10, 16, 23, 40, 55, 70, 90, 120, 160, 350, 460, 500},
    {5, 10, 13, 16, 32, 44, 70, 90, 220, 360, 450, 550, 600},
    {5, 10, 16, 23, 40, 55, 70, 90, 120, 260, 350, 400, 480},
    {5, 10, 16, 23, 40, 55, 70, 90, 170, 200, 250, 300, 450},
    {5, 10, 16, 23, 40, 55, 70, 90, 140, 260, 350, 400, 500},
    {5, 10, 16, 23, 40, 55, 70, 130, 220, 360, 450, 500, 550},
    {5, 10, 16, 23, 40, 55, 70, 90, 120, 160, 250, 300, 450},
};
// The divisors of these weights, for the first and the second value that define a hand.
constexpr int firstDivisors[] = {580, 700, 530, 430, 530, 430, 430, 430, 430, 430};
constexpr int secondDivisors[] = {880, 1050, 630, 730, 830, 630, 530, 830, 830, 730};

/// Returns how much a value adds to a score, in percent of the rank's range.
double ValueShare(const int (&divisors)[10], size_t rank, int value) {
  return valueWeights[std::min<size_t>(rank, 6)][value - 2] * 110.0 / divisors[rank];
}
}  // namespace

std::string InfoRO::ToString() const {
  return "otherHigh:" + NumberText(otherHigh) + ", otherRanking:" + NumberText(otherRanking) +
         ", ownRanking:" + NumberText(ownRanking);
}

double ChanceCalculator::calcPercToRanking(size_t rank, int firstValue, int secondValue,
                                           double chance, int players) {
  if (chance == 0) return 0;
  const int row = std::clamp(players, 2, 8) - 2;
  const int lowest = minScores[row][rank];
  double share = ValueShare(firstDivisors, rank, firstValue);
  if (secondValue != 0) share += ValueShare(secondDivisors, rank, secondValue);
  return (lowest + (maxScores[row][rank] - lowest) * share / 100) * chance / 100;
}

double ChanceCalculator::getHandRanking(const HandPercentagesRO& chances, int players,
                                        std::span<const int> start) {
  const auto startAt = [&](size_t place, int otherwise) {
    return place < start.size() && start[place] != 0 ? start[place] : otherwise;
  };
  double ranking = 0;
  int first = startAt(1, 2), second = startAt(2, 2);
  for (size_t rank = size_t(startAt(0, 0)); rank < chances.ranks.size(); ++rank, first = 2) {
    if (chances.totalPercentages[rank] == 0) continue;
    for (int value = first; value <= 14; ++value, second = 2) {
      const auto& row = chances.ranks[rank]->chances[size_t(value)];
      if (row[1] == -1) ranking += calcPercToRanking(rank, value, 0, row[0], players);
      else
        for (int other = second; other <= 14; ++other)
          ranking += calcPercToRanking(rank, value, other, row[size_t(other)], players);
    }
  }
  return ranking;
}

std::vector<InfoRO> ChanceCalculator::getInfo(int players, std::string_view round,
                                              CardSet playerCards, CardSet tableCards,
                                              CardSet excludedCards) {
  if (round.empty()) round = Hands::States::PREFLOP;
  const ChanceCalculator calculator(playerCards | tableCards | excludedCards);
  const auto own = calculator.getPercentage(round, playerCards | tableCards, 0);
  const auto other = calculator.getPercentage(round, tableCards, 2);
  std::vector<InfoRO> all;
  for (size_t i = 0; i < own.size(); ++i) {
    InfoRO& info = all.emplace_back();
    info.ownRanking = getHandRanking(own[i], players);
    info.otherRanking = info.otherHigh = getHandRanking(other[i], players);
    std::vector<int> start = own[i].found.foundHand;
    if (start.empty()) continue;
    ++start.back();
    info.otherHigh = getHandRanking(other[i], players, start);
  }
  return all;
}
