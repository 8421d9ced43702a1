#pragma once

#include <string>
#include <vector>

#include "engine/scene/template.h"
#include "ui/popups/popup_base.h"

class SelectLanguageInfoComponent;
class Table;

/// The list of languages, of which the player takes one.
class SelectLanguageDialogueComponent : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;
  void Choose(std::string languageKey);  // not yet for good

 private:
  void CreateLanguageList();
  void ButtonPressedOke();

  TemplateRef SelectLanguageInfo;  // a row
  Ref<Table> Grid;
  Ref<Object> Frame;
  std::vector<std::string> languages_;
  std::vector<Ref<SelectLanguageInfoComponent>> infoComponentList_;  // one for each language
  std::string SelectedLanguageKey_;
};
