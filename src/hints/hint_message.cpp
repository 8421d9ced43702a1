#include "hints/hint_message.h"

#include "engine/input/input.h"
#include "engine/scene/class_table.h"
#include "hints/hints_controller.h"

template class ClassTable<HintMessage>;

void HintMessage::OnFrame() {
  HintBase::OnFrame();
  if (!Active() || !IsReadable() || !Input::Instance().pressed()) return;
  CloseHint(false);
  HintsController::Instance().OpenNextPopupAfterPress();
}
