#pragma once

#include <cstdint>
#include <glm/vec3.hpp>
#include <vector>

#include "engine/scene/pool.h"
#include "poker/table/pot_records.h"
#include "poker/view/table_context.h"

class SpriteRenderer;

/// A stack of chips on the cloth.
class ChipsComponent : public Component {
 public:
  void ShowChips(int index);  // the picture of that number

  Ref<Object> label;  // the amount is written there

 private:
  Ref<SpriteRenderer> sprite;
};

/// The bets that lie before the players, their way into the pot and from there to the winners. Each
/// seat has one stack in a betting round. Template: pokerroom/managers/Manager - Chips.
///
/// The hub's labels are told where each stack is and what it is worth.
class ChipsManager : public Component {
 public:
  /// Up to `maxAmount` a stack looks like this.
  struct Chips {
    int chipId = 0;
    int64_t maxAmount = 0;
  };

  void InitChips();  // once the table has its layout and hub

  /// Puts chips before a seat, to those that lie there.
  void PlaceBet(int playerIndex, int64_t amount, bool allIn, bool instant);
  void PotChips(bool instant);  // gathers all bets; it takes 0.3 s
  void GiveChips(const std::vector<WinningPlayer>& winners, bool instant);  // 1 s
  bool playerAlreadyPlacedBet(int playerIndex) const;

 private:
  struct ChipStack {
    Ref<ChipsComponent> component;
    int playerIndex = -1;
    int64_t amount = 0;
    bool isUsed = false;
  };

  size_t AddStack();
  size_t TakeStack(int playerIndex, int64_t amount);
  int getChipstackId(int64_t amount) const;
  int64_t updateChipstack(int playerIndex, int64_t addAmount);
  void disableChips(size_t stack);
  void placeDone(size_t stack, bool already, bool allIn);
  void giveChipsDone(size_t stack);

  std::vector<Chips> availableChips;  // the last one has no limit

  TableContext table_{*this};
  std::vector<ChipStack> stacks_;  // the pool; it never shrinks
  std::vector<size_t> bets_;  // those before the seats, in their order, until they are in the pot
};
