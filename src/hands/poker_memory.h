#pragma once

#include <map>
#include <optional>

#include "hands/poker_game_data.h"

/// How often each action was taken.
struct MemoryTotals {
  std::map<PokerAction, int> totalPerAction;
  int total = 0;

  int& operator[](PokerAction action) { return totalPerAction[action]; }
};

/// The actions of a player, in the whole game and in each betting round.
struct PlayerMemory {
  MemoryTotals total;
  std::map<RoundState, MemoryTotals> stateMemory;

  MemoryTotals& operator[](RoundState round) { return stateMemory[round]; }
};

struct MemoryAverageRaisedObject {
  float perc = 0;  // the share of raises in percent, a whole number
  int total = 0;   // number of actions
};

/// The averages of several players.
struct MemoryInfo {
  float average = 0;       // the average share of raises, in percent
  float averageAsked = 0;  // the average number of actions
  float amount = 0;        // number of players
};

/// Remembers the actions of a table's players, by their ids.
class PokerMemory {
 public:
  PlayerMemory& GetPlayerMemory(int playerId) { return memory_[playerId]; }
  void UpdateMemory(int playerId, PokerAction action, RoundState round);

  /// Returns how the other players who are still in have raised in rounds like the current one.
  /// Players with fewer than five actions don't count, nor does the first player of the list.
  std::optional<MemoryInfo> getMemoryInfo(int excludedPlayerId, const PokerGameData& game);
  static MemoryAverageRaisedObject calculateAverageRaised(PlayerMemory& player, RoundState round);

 private:
  std::map<int, PlayerMemory> memory_;
};
