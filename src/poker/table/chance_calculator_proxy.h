#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "poker/table/poker_card.h"

/// Evaluates the cards at a table.
struct ChanceCalculatorProxy {
  /// Returns the language key of the best hand that the player's and the table's cards make.
  static std::string GetBestHand(const std::vector<PokerCard>& playerCards,
                                 const std::vector<PokerCard>& tableCards);
  /// Rates the player's chances from 0 to 10. `players` is the number of players in the hand,
  /// `round` is "preflop", "flop", "turn" or "river"; any other round gives 0.
  static int GetBestHandPercentage(const std::vector<PokerCard>& playerCards,
                                   const std::vector<PokerCard>& tableCards, int players,
                                   std::string_view round);
};
