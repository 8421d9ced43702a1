#include "ui/popups/popups.h"

#include "engine/data/assets.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "ui/popups/popup_base.h"
#include "ui/popups/popup_manager.h"

namespace {
/// Popups may be named before main, in any order.
std::vector<const PopupEntry*>& Catalogue() {
  static std::vector<const PopupEntry*> all;
  return all;
}
}  // namespace

PopupEntry::PopupEntry(const char* name, PopupHost host) : name_(name), host_(host) {
  Catalogue().push_back(this);
}

std::vector<std::string> Popups::Of(PopupHost host) {
  std::vector<std::string> templates;
  for (const PopupEntry* popup : Catalogue())
    if (popup->host() == host && HasTemplate(popup->TemplateName()))
      templates.push_back(popup->TemplateName());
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
