#include "hints/hint_position.h"

#include "engine/scene/class_table.h"
#include "hints/hints_controller.h"

template class ClassTable<HintPosition, Field<&HintPosition::HintName>,
                          Field<&HintPosition::showHint>>;

void HintPosition::OnCreate() {
  if (!HintName.empty()) AddName(HintName);
}
void HintPosition::OnStart() {
  if (showHint) HintsController::Instance().ShowHint(HintName, false, true);
}
void HintPosition::AddName(const std::string& name) {
  HintsController::Instance().HintPositions[name] = *this;
}
