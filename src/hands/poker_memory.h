#pragma once

#include <map>
#include <optional>

#include "hands/poker_game_data.h"

/// How often somebody did what.
struct MemoryTotals {
  std::map<PokerAction, int> totalPerAction;
  int total = 0;

  int& operator[](PokerAction action) { return totalPerAction[action]; }
};

/// What a player did, in the whole game and in its rounds.
struct PlayerMemory {
  MemoryTotals total;
  std::map<RoundState, MemoryTotals> stateMemory;

  MemoryTotals& operator[](RoundState round) { return stateMemory[round]; }
};

struct MemoryAverageRaisedObject {
  float perc = 0;  // raises among all actions, a whole number
  int total = 0;   // of the actions
};

/// The averages of several players.
struct MemoryInfo {
  float average = 0;       // of their raises, in percent
  float averageAsked = 0;  // of their actions
  float amount = 0;        // of players
};

/// Remembers what the players of a table do, by their ids.
class PokerMemory {
 public:
  PlayerMemory& GetPlayerMemory(int playerId) { return memory_[playerId]; }
  void UpdateMemory(int playerId, PokerAction action, RoundState round);

  /// How the others who are still in have raised in rounds like the present one. Who has acted less
  /// than five times doesn't count, nor does the first player of the list.
  std::optional<MemoryInfo> getMemoryInfo(int excludedPlayerId, const PokerGameData& game);
  static MemoryAverageRaisedObject calculateAverageRaised(PlayerMemory& player, RoundState round);

 private:
  std::map<int, PlayerMemory> memory_;
};
