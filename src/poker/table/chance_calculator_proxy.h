#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "poker/table/poker_card.h"

/// Tells what the cards at a table are worth.
struct ChanceCalculatorProxy {
  /// The language key of the best hand of a player's cards with the table's.
  static std::string GetBestHand(const std::vector<PokerCard>& playerCards,
                                 const std::vector<PokerCard>& tableCards);
  /// His chances among so many players, from 0 to 10. `round` is "preflop", "flop", "turn" or
  /// "river"; any other gives 0.
  static int GetBestHandPercentage(const std::vector<PokerCard>& playerCards,
                                   const std::vector<PokerCard>& tableCards, int players,
                                   std::string_view round);
};
