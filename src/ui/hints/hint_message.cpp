#include "ui/hints/hint_message.h"

#include "engine/input/input.h"
#include "engine/scene/class_table.h"

template class ClassTable<HintMessage>;

void HintMessage::OnFrame() {
  HintBase::OnFrame();
  if (Active() && Input::Instance().pressed()) CloseHint(true);
}
