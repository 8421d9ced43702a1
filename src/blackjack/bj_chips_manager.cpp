#include "blackjack/bj_chips_manager.h"

#include <algorithm>

#include "blackjack/blackjack_position_manager.h"
#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "net/user_game_info.h"
#include "poker/table/poker_event_handler.h"
#include "poker/view/flight.h"

template class ClassTable<BjChipsComponent, Field<&BjChipsComponent::sprite>,
                          Field<&BjChipsComponent::label>>;
template class ClassTable<BjChipsManager>;

namespace {
constexpr size_t initialStacks = 16;
constexpr double chipFlight = 0.15, carrySeconds = 0.25, beforeCarry = 0.5;  // seconds
constexpr glm::vec3 carryStop{-1.3f, 0.67f, 0};  // a stop between both sides' cards
constexpr const char* stakeFolder = "ex_assets/Blackjack/";
}  // namespace

void BjChipsComponent::ShowChips(const std::string& imageId) {
  const std::string known = ExistingPictureName(stakeFolder + imageId);
  if (!known.empty()) sprite->picture = known;
}

void BjChipsManager::InitChips() {
  while (stacks_.size() < initialStacks) AddStack();
}
size_t BjChipsManager::AddStack() {
  Object& stack = Instantiate("blackjack/objects/BjChips", object(), Start::Hidden);
  stack.EnsureCreated();
  stacks_.push_back({.component = stack.Require<BjChipsComponent>()});
  return stacks_.size() - 1;
}
size_t BjChipsManager::FindStack(int handId) const {
  return size_t(std::ranges::find(stacks_, handId, &BjChipStack::handId) - stacks_.begin());
}

void BjChipsManager::PlaceBet(int handId, int64_t amount, const std::string& imageId,
                              bool instant) {
  const BlackjackPositionManager& places = BlackjackPositionManager::Instance();
  const bool already = FindStack(handId) < stacks_.size();
  size_t taken = FindStack(-1);
  if (taken == stacks_.size()) taken = AddStack();
  stacks_[taken].handId = handId;
  stacks_[taken].amount = amount;
  stacks_[taken].hasArrived = !already;  // additional chips still have to reach the first stack
  Object& chips = stacks_[taken].component->object();
  chips.SetWorldPosition(places.GetBetPosition(handId));
  stacks_[taken].component->ShowChips(imageId);
  chips.SetActive(true);
  Flight{.from = places.GetCharacterPosition(), .seconds = instant ? 0 : chipFlight}.Start(
      chips, table_.id(), this, &BjChipsManager::PlaceDone, taken, already);
}
/// Called when chips land. The chips of a double are added to the hand's first stack, which keeps
/// its picture.
void BjChipsManager::PlaceDone(size_t stack, bool already) {
  const auto [component, handId, amount, hasArrived] = stacks_[stack];
  if (!already) return table_.events().ShowBetLabel(handId, amount, component->label);
  DisableChips(stack);
  const auto first = std::ranges::find_if(
      stacks_, [&](const BjChipStack& one) { return one.handId == handId && one.hasArrived; });
  if (first == stacks_.end())
    LogError("ChipsManager: a player with index " + std::to_string(handId) + " can not be found!");
  else first->amount = Sum(first->amount, amount);
  table_.events().UpdateBetLabel(handId, first == stacks_.end() ? 0 : first->amount);
}
void BjChipsManager::DisableChips(size_t stack) {
  stacks_[stack].component->object().SetActive(false);
  stacks_[stack].handId = -1;
  stacks_[stack].amount = 0;
}

void BjChipsManager::DoSplit(int handId) {
  const size_t stack = FindStack(handId);
  if (stack == stacks_.size()) return;
  Object& chips = stacks_[stack].component->object();
  const glm::vec3 from = chips.WorldPosition();
  chips.SetWorldPosition(BlackjackPositionManager::Instance().GetBetPosition(handId));
  Flight{.from = from, .seconds = chipFlight}.Start(chips, table_.id(), this,
                                                    &BjChipsManager::DoNothing);
}

void BjChipsManager::LostChips(int handId) {
  CarryToStop(handId, BlackjackPositionManager::Instance().GetDealerPosition());
}
void BjChipsManager::WonChips(int handId) {
  CarryToStop(handId, BlackjackPositionManager::Instance().GetCharacterPosition());
}
void BjChipsManager::CarryToStop(int handId, glm::vec3 to) {
  const size_t stack = FindStack(handId);
  if (stack == stacks_.size()) return;
  Object& chips = stacks_[stack].component->object();
  const glm::vec3 from = chips.WorldPosition();
  chips.SetWorldPosition(carryStop);
  Flight{.from = from, .seconds = carrySeconds}.Start(chips, table_.id(), this,
                                                      &BjChipsManager::CarryToTarget, stack, to);
}
void BjChipsManager::CarryToTarget(size_t stack, glm::vec3 to) {
  Object& chips = stacks_[stack].component->object();
  chips.SetWorldPosition(to);
  Flight{.from = carryStop, .seconds = carrySeconds, .delay = beforeCarry}.Start(
      chips, table_.id(), this, &BjChipsManager::CarryDone, stack);
}
void BjChipsManager::CarryDone(size_t stack) {
  table_.events().HideBetLabel(stacks_[stack].handId);
  DisableChips(stack);
}
