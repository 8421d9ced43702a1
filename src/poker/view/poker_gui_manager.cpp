#include "poker/view/poker_gui_manager.h"

#include "engine/scene/class_table.h"
#include "poker/table/poker_controller.h"
#include "ui/loading/loading_indicator.h"

template class ClassTable<PokerGUIManager>;

void PokerGUIManager::OnCreate() { loadingIndicator = object().Add<LoadingIndicator>(); }

void PokerGUIManager::ShowChallengeResult(PokerController& controller, const ChallengeResultData&) {
  controller.DestroyGameAndStartNewHeadsup();
}
