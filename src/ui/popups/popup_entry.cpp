#include "ui/popups/popup_entry.h"

#include <algorithm>

#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "ui/popups/popup_base.h"
#include "ui/popups/popup_manager.h"

std::vector<std::string> PopupEntry::TemplatesOf(PopupHost host) {
  std::vector<std::string> templates;
  for (const PopupEntry* popup : All())
    if (popup->host_ == host) templates.push_back(popup->TemplateName());
  std::ranges::sort(templates);  // they are brought in any order
  return templates;
}

void HostPopups(const std::vector<std::string>& templates, Object& holder) {
  std::vector<Ref<Object>> made;
  for (const std::string& path : templates) {
    Object& popup = AddChild(path, holder, Start::Hidden);
    popup.name = path.substr(path.rfind('/') + 1);
    if (PopupBase* component = popup.Get<PopupBase>()) component->PopupName = popup.name;
    made.push_back(popup);
  }
  PopupManager::Instance().AddPopups(made);
}
