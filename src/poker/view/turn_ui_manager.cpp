#include "poker/view/turn_ui_manager.h"

#include "core/localization_controller.h"
#include "core/ui_tools.h"
#include "engine/input/button.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "poker/table/poker_event_handler.h"
#include "poker/table/room_records.h"
#include "poker/view/gui_button_raise.h"

template class ClassTable<TurnUIManager, Field<&TurnUIManager::buttonFold>,
                          Field<&TurnUIManager::buttonCall>, Field<&TurnUIManager::callLabel>,
                          Field<&TurnUIManager::raise>, Tap<&TurnUIManager::FoldPressed>,
                          Tap<&TurnUIManager::CallPressed>>;

void TurnUIManager::Show(const PokerTurnStartData& turn, bool betPlaced) {
  LocalizationController::Write(*callLabel, [cost = turn.costCall, chips = turn.chipAmount] {
    if (cost <= 0) return LocalizationController::Text("poker_check");
    return LocalizationController::Text("poker_call",
                                        {cost >= chips ? LocalizationController::Text("poker_allin")
                                                       : UITools::StringFormatCurrency(cost)});
  });
  buttonFold->SetGlow(PaletteColor("heather"));
  buttonCall->SetGlow(PaletteColor("turquoise"));
  raise->SetRaise(turn, betPlaced);
  const bool isAllInCall = turn.costCall >= turn.chipAmount;
  const bool canRaise = turn.costCall <= 0 || turn.minRaise > turn.costCall;
  buttonCall->object().SetActive(!isPushOrFold || !isAllInCall);
  raise->SetAvailable(isPushOrFold ? isAllInCall : canRaise);
  if (!Slide(true)) LockButtons();
  CancelCalls("turn");
  if (turn.turnTime > 0) CallLater("turn", turn.turnTime, [this] { Hide(); });
}
void TurnUIManager::Hide() {
  CancelCalls("turn");
  if (Slide(false)) raise->Reset();
}

void TurnUIManager::FoldPressed() {
  table_.events().PlayerAction(PokerPlayer::Action::FOLD);
  table_.events().HideCurrentGui();
}
void TurnUIManager::CallPressed() {
  table_.events().PlayerAction(PokerPlayer::Action::CALL);
  table_.events().HideCurrentGui();
}
