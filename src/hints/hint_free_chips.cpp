#include "hints/hint_free_chips.h"

#include "analytics/analytics_handler.h"
#include "engine/scene/class_table.h"
#include "hints/hints_controller.h"
#include "net/user_game_info.h"

template class ClassTable<HintFreeChips>;

void HintFreeChips::ShowHint() {
  HintBase::ShowHint();
  GiveChips(0.5);
}

Routine HintFreeChips::GiveChips(double delay) {
  co_await Seconds(delay);
  if (UserGameInfo::Instance().isNew())
    for (const char* currency : {"GRIND", "PREMIUM_GRIND"})
      AnalyticsHandler::Instance().DeltaEconomyBalanceEvent(currency, "initial_balance",
                                                            initialChips);
  HintsController& hints = HintsController::Instance();
  hints.GiveBackChips();
  const bool isLong = hints.tutorialType != HintsController::TutorialTypes::REGULAR;
  co_await Seconds(isLong ? 4.5 : 2.5);
  CloseHint(false);
}
