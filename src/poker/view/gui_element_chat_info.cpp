#include "poker/view/gui_element_chat_info.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"

template class ClassTable<GUIElementChatInfo, Field<&GUIElementChatInfo::label>>;

void GUIElementChatInfo::Show(const std::string& message) {
  label->SetText(message);
  object().SetActive(true);
  CancelCalls("hide");
  CallLater("hide", 3, [this] { object().SetActive(false); });
}
