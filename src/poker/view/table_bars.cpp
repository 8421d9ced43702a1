#include "poker/view/table_bars.h"

#include "engine/scene/class_table.h"
#include "poker/table/poker_event_handler.h"
#include "ui/widgets/timer_component.h"

template class ClassTable<ShowHideUIManager, Field<&ShowHideUIManager::timer>,
                          Tap<&ShowHideUIManager::ShowCardsPressed>,
                          Tap<&ShowHideUIManager::HideCardsPressed>>;
template class ClassTable<SitOutManager>;
template class ClassTable<AwayDialogueComponent, Field<&AwayDialogueComponent::awayMessage>,
                          Field<&AwayDialogueComponent::gettingBackMessage>,
                          Tap<&AwayDialogueComponent::PlayerIsBack>>;

void ShowHideUIManager::Show(int time) {
  if (Slide(true)) timer->StartTimer(float(time), {this, &ShowHideUIManager::Hide});
}
void ShowHideUIManager::Hide() {
  if (Slide(false)) timer->StopTimer();
}
void ShowHideUIManager::ShowCardsPressed() {
  table_.events().PlayerAction(PokerPlayer::Action::SHOWCARDS);
  table_.events().ShowPlayerCards();
  table_.events().HideCurrentGui();
}
void ShowHideUIManager::HideCardsPressed() {
  table_.events().PlayerAction(PokerPlayer::Action::HIDECARDS);
  table_.events().HidePlayerCards();
  table_.events().HideCurrentGui();
}

void AwayDialogueComponent::OnEnable() {
  CancelCalls("pressed");
  awayMessage->SetActive(true);
  gettingBackMessage->SetActive(false);
}
void AwayDialogueComponent::PlayerIsBack() {
  if (IsCallDue("pressed")) return;
  CallLater("pressed", 3, [] {});
  awayMessage->SetActive(false);
  gettingBackMessage->SetActive(true);
  table_.events().PlayerAction(PokerPlayer::Action::ISBACK);
}
