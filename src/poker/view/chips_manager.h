#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/scene/pool.h"
#include "poker/table/pot_records.h"
#include "poker/view/table_context.h"

class SpriteRenderer;

/// A stack of chips on the table.
class ChipsComponent : public Component {
 public:
  void ShowChips(int index);  // the picture's number

  Ref<Object> label;  // the place of the amount's label

 private:
  Ref<SpriteRenderer> sprite;
};

/// Moves the chips of one table: from the players to their bets, into the pot, and to the winners.
/// Each seat has one stack in a betting round. Reports the stacks' places and amounts to
/// PokerEvents, for their labels. Template: pokerroom/managers/Manager - Chips.
class ChipsManager : public Component {
 public:
  /// The picture of stacks up to `maxAmount`.
  struct Chips {
    int chipId = 0;
    int64_t maxAmount = 0;
  };

  void InitChips();  // call when the table has its layout and hub

  /// Adds chips to the seat's bet.
  void PlaceBet(int playerIndex, int64_t amount, bool allIn, bool instant);
  void PotChips(bool instant);  // moves all bets into the pot, in 0.3 s
  void GiveChips(const std::vector<WinningPlayer>& winners, bool instant);  // in 1 s
  bool playerAlreadyPlacedBet(int playerIndex) const;

 private:
  struct ChipStack {
    Ref<ChipsComponent> component;
    int playerIndex = -1;
    int64_t amount = 0;
    bool isUsed = false;
  };

  size_t AddStack();
  size_t AcquireStack(int playerIndex, int64_t amount);
  int getChipstackId(int64_t amount) const;
  int64_t updateChipstack(int playerIndex, int64_t addAmount);
  void disableChips(size_t stack);
  void placeDone(size_t stack, bool already, bool allIn);
  void giveChipsDone(size_t stack);

  std::vector<Chips> availableChips;  // in ascending order; the last has no limit

  TableContext table_{*this};
  std::vector<ChipStack> stacks_;  // a pool that never shrinks
  std::vector<size_t> bets_;       // the stacks that aren't in the pot yet, in order
};
