#include "poker/lobby/tables_switch_component.h"

#include <algorithm>

#include "engine/drawing/styles.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "poker/table/poker_controller.h"
#include "poker/table/poker_event_handler.h"
#include "poker/table/poker_games_controller.h"
#include "poker/view/card_component.h"
#include "ui/popups/popup_arguments.h"
#include "ui/popups/popup_manager.h"
#include "world/player_navigation_controller.h"
#include "world/table_start.h"

class SaloonSelectPopup;

template class ClassTable<
    TableSwitchButton, Field<&TableSwitchButton::ButtonId>, Field<&TableSwitchButton::Outline>,
    Field<&TableSwitchButton::Active>, Field<&TableSwitchButton::Inactive>,
    Field<&TableSwitchButton::ExclamationMark>, Field<&TableSwitchButton::Cards>>;
template class ClassTable<TablesSwitchComponent, Tap<&TablesSwitchComponent::ButtonSwitchPressed>>;

namespace {
constexpr float buttonSpacing = 117;  // UI pixels, upwards
constexpr int maxTables = 4;
}  // namespace

// One button.

void TableSwitchButton::OnCreate() { Disable(); }
void TableSwitchButton::Enable() {
  if (subscriber_) return;
  const auto hub = PokerEventHandler::Instance().GetPokerEventsWithViewId(ButtonId);
  subscriber_ = std::make_unique<Subscriber>();
  if (hub) {
    Subscriber* listener = subscriber_.get();
    hub->OnPlayerReceivedCards.Add(listener, [this](const auto& cards) { ShowCards(cards); });
    hub->OnPlayerRemoveCards.Add(listener, [this] { HideCards(); });
    hub->OnPlayerFolded.Add(listener, [this](bool folded) { ShowFold(folded); });
    hub->OnPlayerActionNeeded.Add(listener,
                                  [this](bool needed, int time) { SetNeedsAction(needed, time); });
  }
  Active->SetActive(true);
  Inactive->SetActive(false);
}
void TableSwitchButton::Disable() {
  subscriber_.reset();
  HideCards();
  ShowFold(false);
  SetNeedsAction(false, 0);
  SetInView(false);
  Active->SetActive(false);
  Inactive->SetActive(true);
}
void TableSwitchButton::SetInView(bool inView) {
  inView_ = inView;
  Outline->SetActive(inView);
  if (inView && turnTime_ == 0) needsAttention_ = false;  // the player sees the table now
  UpdateExclamationMark();
}

void TableSwitchButton::ShowCards(const std::vector<PokerCard>& cards) {
  ShowFold(false);
  for (size_t i = 0; i < std::min(cards.size(), Cards.size()); ++i)
    Cards[i]->ShowCard(cards[i].suitNumber(), cards[i].valueNumber());
}
void TableSwitchButton::HideCards() {
  for (const Ref<CardGUIComponent>& card : Cards) card->HideCard();
}
void TableSwitchButton::ShowFold(bool folded) {
  for (const Ref<CardGUIComponent>& card : Cards)
    card->ColorCard(folded ? Color{100, 100, 100} : Color{255, 255, 255});
}

/// With a `turnTime` of 0 there is only something to see, so a table in view needs no mark.
void TableSwitchButton::SetNeedsAction(bool needed, int turnTime) {
  needsAttention_ = needed && (turnTime > 0 || !inView_);
  turnTime_ = needed ? turnTime : 0;
  turnPassed_ = 0;
  UpdateExclamationMark();
}
void TableSwitchButton::UpdateExclamationMark() {
  const bool show = needsAttention_ && !inView_;
  ExclamationMark->SetActive(show);
  if (!show) {
    StopTween(*ExclamationMark, "pulse");
    isPulsing_ = false;
  }
}
/// Makes the exclamation mark pulse after half of the turn.
void TableSwitchButton::OnFrame() {
  if (turnTime_ == 0) return;
  turnPassed_ += World::Current().frameTime();
  if (turnPassed_ < turnTime_ / 2 || !ExclamationMark->activeSelf()) return;
  if (!std::exchange(isPulsing_, true))
    PunchScale(*ExclamationMark, {0.5f, 0.5f}, 0.75).Endless("pulse");
}

// All buttons.

void TablesSwitchComponent::OnCreate() {
  buttons_ = object().GetAllBelow<TableSwitchButton>();
  if (!buttons_.empty()) lowestY_ = buttons_[0]->object().pose.position.y;
  PokerGamesController& games = PokerGamesController::Instance();
  games.OnGameActivated.Add(this, &TablesSwitchComponent::ActivateButton);
  games.OnGameRemoved.Add(this, &TablesSwitchComponent::RemoveButton);
}
void TablesSwitchComponent::Init(int tableLimit) {
  if (std::exchange(inited_, true)) return;
  limit_ = std::min(maxTables, tableLimit);
  const PokerGamesController& games = PokerGamesController::Instance();
  for (const int viewId : games.GetActiveViews())
    ActivateButton(viewId, viewId == games.GetActiveViewId());
  OrganiseButtons();
}
void TablesSwitchComponent::ActivateButton(int viewId, bool focusRoom) {
  for (const Ref<TableSwitchButton>& button : buttons_) {
    const bool isTarget = button->ButtonId == viewId;
    if (isTarget && !button->IsActive()) {
      // A table that is joined again, because its link was lost, keeps its place.
      if (button->freedAt != World::Current().time()) {
        std::erase(tableButtons_, button);
        tableButtons_.push_back(button);
      }
      button->Enable();
    }
    if (focusRoom) button->SetInView(isTarget);
  }
  OrganiseButtons();
}
void TablesSwitchComponent::RemoveButton(int viewId) {
  for (const Ref<TableSwitchButton>& button : buttons_) {
    if (button->ButtonId != viewId || !button->IsActive()) continue;
    button->Disable();
    button->freedAt = World::Current().time();
  }
  OrganiseButtons();
}
void TablesSwitchComponent::OrganiseButtons() {
  std::vector<Ref<TableSwitchButton>> shown;
  std::ranges::copy_if(tableButtons_, std::back_inserter(shown),
                       [](const auto& one) { return one->IsActive(); });
  const auto free =
      std::ranges::find_if(buttons_, [](const auto& one) { return !one->IsActive(); });
  if (int(shown.size()) < limit_ && free != buttons_.end()) shown.push_back(*free);
  for (const Ref<TableSwitchButton>& button : buttons_) {
    const auto place = std::ranges::find(shown, button);
    button->object().SetActive(place != shown.end());
    const float y = lowestY_ + buttonSpacing * float(place - shown.begin());
    // Unlike a new position, this move outlasts the next change of the window's size.
    button->object().MoveBy({0, y - button->object().pose.position.y});
  }
}

void TablesSwitchComponent::ButtonSwitchPressed(int viewId) {
  const auto button =
      std::ranges::find_if(buttons_, [=](const auto& one) { return one->ButtonId == viewId; });
  if (button == buttons_.end())
    return LogError("No table switch button found with id " + std::to_string(viewId));
  PokerGamesController& games = PokerGamesController::Instance();
  const auto inView = games.GetGame(games.GetActiveViewId());
  const int64_t areaId = inView ? inView->location->areaId() : 0;
  const PlayerNavigationController& navigation = PlayerNavigationController::Instance();
  if ((*button)->IsActive()) {
    games.ActivateView(viewId);
    if (areaId) PopupManager::Instance().TriggerAction(popupOf<SaloonSelectPopup>);
  } else if (areaId) {
    PopupManager::Instance().Open(
        popupOf<SaloonSelectPopup>,
        SaloonSelectArguments{.viewId = viewId,
                              .saloons = navigation.GetLocationsByAreaId(areaId)});
  } else if (navigation.selectedLocation) {
    games.StartPokerGame({.uid = navigation.selectedLocation->uid()});
  }
}
