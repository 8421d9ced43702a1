#include "hands/poker_memory.h"

#include <cmath>

void PokerMemory::UpdateMemory(int playerId, PokerAction action, RoundState round) {
  PlayerMemory& player = memory_[playerId];
  for (MemoryTotals* totals : {&player.total, &player[round]}) {
    ++(*totals)[action];
    ++totals->total;
  }
}

MemoryAverageRaisedObject PokerMemory::calculateAverageRaised(PlayerMemory& player,
                                                              RoundState round) {
  MemoryTotals& totals = player[round];
  if (totals.total == 0) return {};
  const int raises = totals[PokerAction::RAISE] + totals[PokerAction::ALLIN];
  return {std::nearbyint(float(raises) * 100 / float(totals.total)), totals.total};
}

std::optional<MemoryInfo> PokerMemory::getMemoryInfo(int excludedPlayerId,
                                                     const PokerGameData& game) {
  MemoryInfo sum;
  for (size_t i = 1; i < game.Players.size(); ++i) {
    const PokerPlayerInfo& player = *game.Players[i];
    const bool isIn =
        player.LastAction == PokerAction::ALLIN ||
        (player.LastAction != PokerAction::NONE && player.RoundBet >= game.CurrentRoundHighestBet);
    if (player.PlayerId == excludedPlayerId || !isIn) continue;
    const auto [perc, total] =
        calculateAverageRaised(GetPlayerMemory(player.PlayerId), game.RoundState);
    if (total <= 4) continue;
    sum.average += perc;
    sum.averageAsked += float(total);
    ++sum.amount;
  }
  if (sum.amount == 0) return {};
  return MemoryInfo{sum.average / sum.amount, sum.averageAsked / sum.amount, sum.amount};
}
