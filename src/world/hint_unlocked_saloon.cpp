#include "world/hint_unlocked_saloon.h"

#include "engine/scene/class_table.h"
#include "hints/hints_controller.h"
#include "world/saloon_game.h"

template class ClassTable<HintUnlockedSaloon, Tap<&HintUnlockedSaloon::ButtonLetsGo>,
                          Tap<&HintUnlockedSaloon::ButtonNoThanks>>;

/// Only valid at a table, because the hint offers to leave it.
bool HintUnlockedSaloon::CustomValidation() {
  return !OpenTables().empty() && HintBase::CustomValidation();
}
void HintUnlockedSaloon::OnEnable() { Report("Show"); }

void HintUnlockedSaloon::ButtonLetsGo() {
  if (const auto open = OpenTables(); !open.empty())
    SaloonGame::Of(open[0].saloon->type())->leave();
  Report("LetsGo");
  CloseHint(false);
}
void HintUnlockedSaloon::ButtonNoThanks() {
  Report("NoThanks");
  HintsController::Instance().IncrementHintConditionInt("CheckUnlockPopupDeclined");
  CloseHint(false);
}

void HintUnlockedSaloon::Report(const std::string& step) const {
  const char* which = Name == "UnlockedSaloon" ? "1" : Name == "UnlockedSitandgo" ? "2" : nullptr;
  if (!which) return;
  HintsController::Instance().SendSFAnalyticEvent("starterFlow_UnlockedSaloonBabe" + step + which);
}
