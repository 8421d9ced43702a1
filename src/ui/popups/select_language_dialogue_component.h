#pragma once

#include <string>

#include "engine/scene/rows.h"
#include "ui/popups/popup_base.h"

class SelectLanguageInfoComponent;
class Table;

/// The list of languages, of which the player takes one.
class SelectLanguageDialogueComponent : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;
  void Choose(std::string languageKey);  // not yet for good

 private:
  void ButtonPressedOke();

  Rows<SelectLanguageInfoComponent> SelectLanguageInfo;
  Ref<Table> Grid;
  Ref<Object> Frame;
  std::string SelectedLanguageKey_;
};
