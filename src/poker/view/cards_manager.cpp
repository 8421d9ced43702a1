#include "poker/view/cards_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/scene/class_table.h"
#include "poker/table/poker_event_handler.h"
#include "poker/view/card_component.h"
#include "poker/view/flight.h"
#include "poker/view/poker_positions.h"
#include "ui/sound_engine.h"

template class ClassTable<CardsManager>;

namespace {
constexpr size_t firstCards = 26;  // 2 for each of 8 seats, 5 for the board, some still returning
constexpr size_t maxBoardCards = 5;
constexpr double returnSeconds = 0.25;
constexpr float scaleInHand = 0.2f;
}  // namespace

void CardsManager::InitCards() {
  while (cards_.size() < firstCards) AddCard();
}
size_t CardsManager::AddCard() {
  Object& card = Instantiate("pokerroom/objects/Card", object(), Start::Hidden);
  card.EnsureCreated();
  cards_.push_back({.component = card.Require<CardComponent>()});
  return cards_.size() - 1;
}
size_t CardsManager::GetCard() {
  const auto free = std::ranges::find(cards_, false, &PoolCard::isUsed);
  const size_t card = free == cards_.end() ? AddCard() : size_t(free - cards_.begin());
  cards_[card].component->ResetCard();
  cards_[card].isUsed = true;
  return card;
}
CardsManager::CardIndices CardsManager::GetCardsInPlay(int playerIndex) const {
  CardIndices found;
  for (const size_t card : playerCards_)
    if (playerIndex >= 0 && cards_[card].playerIndex == playerIndex) found.push_back(card);
  return found;
}

// From the dealer.

void CardsManager::CardToPlayer(int playerIndex, const PokerCard& card, bool open, bool instant,
                                bool isMe, double seconds, double delay) {
  const int slot = int(GetCardsInPlay(playerIndex).size());
  const PokerPositions& layout = table_.layout();
  if (!layout.HasSeat(playerIndex) || slot > 1)
    return ReportTableError(fmt::format(
        "CardToPlayer - CardsManager: seat {} has no place for card {}", playerIndex, slot));
  const size_t taken = GetCard();
  cards_[taken].playerIndex = playerIndex;
  CardComponent& component = *cards_[taken].component;
  component.suit = card.suitNumber();
  component.value = card.valueNumber();
  component.handId = slot;
  component.isMe = isMe;
  component.SetLayerDepth(2 * int(playerCards_.size()));
  playerCards_.push_back(taken);
  throwCard(taken, layout.GetCardPose(playerIndex, slot), open, instant, seconds, delay);
}
void CardsManager::CardsOnTable(const std::vector<PokerCard>& cards, bool instant) {
  double delay = 0;
  for (const PokerCard& card : cards) {
    if (tableCards_.size() == maxBoardCards)
      return ReportTableError(
          "CardsOnTable - CardsManager: There are already 5 cards on the table.");
    const size_t taken = GetCard();
    cards_[taken].playerIndex = -1;
    CardComponent& component = *cards_[taken].component;
    component.suit = card.suitNumber();
    component.value = card.valueNumber();
    component.isTable = true;
    tableCards_.push_back(taken);
    throwCard(taken, table_.layout().GetCardTablePose(int(tableCards_.size())), true, instant, 0.3,
              delay);
    delay += 0.2;
  }
}
void CardsManager::throwCard(size_t card, const Pose& target, bool open, bool instant,
                             double seconds, double delay) {
  CardComponent& component = *cards_[card].component;
  component.SetOpenPose(target);
  component.SnapToPlace(open);  // sets the size in which it lands
  component.object().SetActive(true);
  flying_.push_back(card);
  if (!instant && table_.isInView())
    SoundEngine::PlayAudioFromResource("deal_card", 1, float(delay));
  Flight{.from = table_.layout().GetDealerCardStackPose().position,
         .seconds = instant ? 0 : seconds,
         .delay = delay,
         .scale = scaleInHand,
         .onStart = [this, to = target.position] { table_.events().DealerDealCard(to); }}
      .Start(component.object(), table_.id(), this, &CardsManager::throwDone, card, open);
}
void CardsManager::throwDone(size_t card, bool open) {
  if (open) cards_[card].component->ShowCard();
  else cards_[card].component->HideCard();
  EndDeal(card);
}
void CardsManager::EndDeal(size_t card) {
  if (std::erase(flying_, card) > 0 && flying_.empty()) table_.events().DealerDealDone();
}

// At the seats.

void CardsManager::ShowCards(int playerIndex, const std::vector<PokerCard>& cards) {
  const CardIndices own = GetCardsInPlay(playerIndex);
  for (size_t i = 0; i < std::min(own.size(), cards.size()); ++i) {
    cards_[own[i]].component->suit = cards[i].suitNumber();
    cards_[own[i]].component->value = cards[i].valueNumber();
  }
  ShowCurrentCards(playerIndex);
}
void CardsManager::ShowCurrentCards(int playerIndex) {
  const CardIndices own = GetCardsInPlay(playerIndex);
  if (own.empty())
    ReportTableError(
        fmt::format("GetCardsInPlay - CardsManager: Player with index {} does not exist or does "
                    "not have any cards.",
                    playerIndex));
  for (const size_t card : own) cards_[card].component->ShowCard();
}
void CardsManager::HideCards(int playerIndex) {
  for (const size_t card : GetCardsInPlay(playerIndex)) cards_[card].component->HideCard();
}

void CardsManager::HighlightCards(const std::vector<std::vector<PokerCard>>& hands) {
  const auto wins = [&](const PoolCard& card) {
    const PokerCard shown(card.component->suit, card.component->value);
    return card.isUsed && card.component->isOpen() &&
           std::ranges::any_of(
               hands, [&](const auto& hand) { return std::ranges::count(hand, shown) > 0; });
  };
  if (std::ranges::none_of(cards_, wins)) return;
  for (const PoolCard& card : cards_) {
    if (!card.isUsed) continue;
    if (wins(card)) card.component->HighlightCard(true);
    card.component->Dim(card.component->isOpen() && !wins(card));
  }
}
void CardsManager::HighlightCardsOff() {
  for (const PoolCard& card : cards_) {
    card.component->HighlightCard(false);
    card.component->Dim(false);
  }
}

// Back to the dealer.

void CardsManager::PlayerToDealer(int playerIndex, bool instant, bool youFolded) {
  for (const size_t card : GetCardsInPlay(playerIndex)) returnCard(card, instant, youFolded);
}
void CardsManager::returnCard(size_t card, bool instant, bool youFolded) {
  CardComponent& component = *cards_[card].component;
  const glm::vec3 from = component.object().WorldPosition();
  component.HideCard();
  const float size = component.object().pose.scale.x;
  component.object().SetWorldPosition(table_.layout().GetDealerCardStackPose().position);
  component.object().pose.scale = {scaleInHand, scaleInHand};
  EndDeal(card);
  cards_[card].playerIndex = -1;
  Flight{.from = from, .seconds = instant ? 0 : returnSeconds, .scale = size}.Start(
      component.object(), table_.id(), this, &CardsManager::returnDone, card, youFolded);
}
void CardsManager::returnDone(size_t card, bool youFolded) {
  if (youFolded) cards_[card].component->ShowCard(true);
  else disableCard(card);
}
void CardsManager::disableCard(size_t card) {
  cards_[card].component->object().SetActive(false);
  cards_[card].isUsed = false;
  cards_[card].playerIndex = -1;
  std::erase(playerCards_, card);
}

void CardsManager::CleanTable(bool instant) {
  for (const size_t card : CardIndices(playerCards_)) returnCard(card, instant, false);
  stackTableCards(instant);
}
/// Slides the board's cards onto the first one; when all are there, they return to the dealer.
void CardsManager::stackTableCards(bool instant) {
  stackedCount_ = 0;
  if (tableCards_.empty()) return;
  const glm::vec3 first = table_.layout().GetCardTablePose(1).position;
  for (const size_t card : CardIndices(tableCards_)) {
    Object& object = cards_[card].component->object();
    const glm::vec3 from = object.WorldPosition();
    cards_[card].component->SnapToPlace(true);
    object.SetWorldPosition(first);
    EndDeal(card);
    Flight{.from = from, .seconds = instant ? 0 : returnSeconds}.Start(
        object, table_.id(), this, &CardsManager::stackDone, instant);
  }
}
void CardsManager::stackDone(bool instant) {
  if (++stackedCount_ < tableCards_.size()) return;
  for (const size_t card : std::exchange(tableCards_, {})) returnCard(card, instant, false);
}
