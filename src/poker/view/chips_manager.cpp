#include "poker/view/chips_manager.h"

#include <fmt/format.h>

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "net/user_game_info.h"
#include "poker/table/poker_event_handler.h"
#include "poker/view/flight.h"
#include "poker/view/poker_positions.h"
#include "ui/sound_engine.h"

template class ClassTable<ChipsComponent, Field<&ChipsComponent::sprite>,
                          Field<&ChipsComponent::label>>;
template class RecordTable<ChipsManager::Chips, Field<&ChipsManager::Chips::chipId>,
                           Field<&ChipsManager::Chips::maxAmount>>;
template class ClassTable<ChipsManager, Field<&ChipsManager::availableChips>>;

namespace {
constexpr int firstStacks = 16;
constexpr float betOffset = 0.15f;  // distance of a bet from its anchor
// The winners' stacks start side by side to the left of the pot, because a button is on its right.
constexpr float winnerStackOffset = 0.28f;  // distance of the first one from the pot's middle
constexpr float rowGap = 0.26f, columnGap = 0.95f, narrowColumnGap = 0.55f;
}  // namespace

void ChipsComponent::ShowChips(int index) {
  sprite->picture = fmt::format("int_betting_stack_{}", index);
}

void ChipsManager::InitChips() {
  while (stacks_.size() < firstStacks) AddStack();
}
size_t ChipsManager::AddStack() {
  Object& stack = Instantiate("pokerroom/objects/Chips", object(), Start::Hidden);
  stack.EnsureCreated();
  stacks_.push_back({.component = stack.Require<ChipsComponent>()});
  return stacks_.size() - 1;
}
size_t ChipsManager::AcquireStack(int playerIndex, int64_t amount) {
  const auto free = std::ranges::find(stacks_, false, &ChipStack::isUsed);
  const size_t stack = free == stacks_.end() ? AddStack() : size_t(free - stacks_.begin());
  stacks_[stack].playerIndex = playerIndex;
  stacks_[stack].amount = amount;
  stacks_[stack].isUsed = true;
  stacks_[stack].component->ShowChips(getChipstackId(amount));
  return stack;
}
int ChipsManager::getChipstackId(int64_t amount) const {
  for (const Chips& chips : availableChips)
    if (amount <= chips.maxAmount) return chips.chipId;
  return std::max(1, int(availableChips.size()));
}
void ChipsManager::disableChips(size_t stack) {
  stacks_[stack].isUsed = false;
  stacks_[stack].component->object().SetActive(false);
  std::erase(bets_, stack);
}

// Bets.

bool ChipsManager::playerAlreadyPlacedBet(int playerIndex) const {
  return std::ranges::any_of(
      bets_, [&](size_t stack) { return stacks_[stack].playerIndex == playerIndex; });
}
void ChipsManager::PlaceBet(int playerIndex, int64_t amount, bool allIn, bool instant) {
  const PokerPositions& layout = table_.layout();
  if (!layout.HasSeat(playerIndex))
    return ReportTableError(
        fmt::format("PlaceBet - ChipsManager: there is no seat {}", playerIndex));
  const bool already = playerAlreadyPlacedBet(playerIndex);
  const size_t stack = AcquireStack(playerIndex, amount);
  bets_.push_back(stack);

  const glm::vec3 figure = layout.GetCharacterPosition(playerIndex);
  const glm::vec3 anchor = layout.GetBetPosition(playerIndex);
  Object& chips = stacks_[stack].component->object();
  chips.SetWorldPosition(anchor + betOffset * glm::normalize(figure - anchor));
  chips.SetActive(true);
  Flight{.from = figure, .seconds = instant ? 0 : 0.15}.Start(
      chips, table_.id(), this, &ChipsManager::placeDone, stack, already, allIn);
}
/// Adds the chips to the seat's earlier bet in this round, if there is one.
void ChipsManager::placeDone(size_t stack, bool already, bool allIn) {
  const int seat = stacks_[stack].playerIndex;
  const int64_t amount = stacks_[stack].amount;
  if (already) {
    disableChips(stack);
    table_.events().UpdateBetLabel(seat, updateChipstack(seat, amount));
  } else {
    table_.events().ShowBetLabel(seat, amount, stacks_[stack].component->label);
  }
  table_.events().SetBetLabelColor(seat, allIn ? "allin" : "placedbet");
}
int64_t ChipsManager::updateChipstack(int playerIndex, int64_t addAmount) {
  for (const size_t bet : bets_) {
    ChipStack& stack = stacks_[bet];
    if (stack.playerIndex != playerIndex) continue;
    stack.amount = Sum(stack.amount, addAmount);
    stack.component->ShowChips(getChipstackId(stack.amount));
    return stack.amount;
  }
  ReportTableError(fmt::format(
      "updateChipstack - ChipsManager: a player with index {} can not be found!", playerIndex));
  return 0;
}

// The pot.

void ChipsManager::PotChips(bool instant) {
  const glm::vec3 pot = table_.layout().GetBetGatherPosition();
  for (const size_t stack : std::vector(bets_)) {
    Object& chips = stacks_[stack].component->object();
    const glm::vec3 from = chips.WorldPosition();
    chips.SetWorldPosition(pot);
    table_.events().HideBetLabel(stacks_[stack].playerIndex);
    if (!instant && table_.isInView()) SoundEngine::PlayAudioFromResource("collect_pot");
    Flight{.from = from, .seconds = instant ? 0 : 0.3}.Start(chips, table_.id(), this,
                                                             &ChipsManager::disableChips, stack);
  }
}
void ChipsManager::GiveChips(const std::vector<WinningPlayer>& winners, bool instant) {
  const PokerPositions& layout = table_.layout();
  std::vector<WinningPlayer> paid;
  for (const WinningPlayer& winner : winners)
    if (winner.amount != 0 && layout.HasSeat(winner.index)) paid.push_back(winner);

  const size_t rows = paid.size() > 2 ? 2 : 1;
  const float gap = paid.size() > 4 ? narrowColumnGap : columnGap;
  for (size_t i = 0; i < paid.size(); ++i) {
    const WinningPlayer& winner = paid[i];
    glm::vec3 from = layout.GetBetGatherPosition();
    from.x -= winnerStackOffset + gap * float(i / rows);
    from.y += rowGap * (float(rows - 1) / 2 - float(i % rows));
    const size_t stack = AcquireStack(winner.index, winner.amount);
    const ChipsComponent& component = *stacks_[stack].component;
    Object& chips = component.object();
    chips.SetWorldPosition(from);  // where the label appears
    const Flight flight{
        .from = from, .seconds = instant ? 0 : 0.5, .delay = 0.5, .onStart = [&chips] {
          chips.SetActive(true);
        }};
    table_.events().ShowBetLabel(winner.index, winner.amount, component.label);
    table_.events().SetBetLabelColor(winner.index, "placedbet");
    chips.SetWorldPosition(layout.GetCharacterPosition(winner.index));
    flight.Start(chips, table_.id(), this, &ChipsManager::giveChipsDone, stack);
  }
}
void ChipsManager::giveChipsDone(size_t stack) {
  table_.events().HideBetLabel(stacks_[stack].playerIndex);
  disableChips(stack);
}
