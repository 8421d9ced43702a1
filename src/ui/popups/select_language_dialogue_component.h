#pragma once

#include <string>

#include "engine/scene/rows.h"
#include "ui/popups/popup_base.h"

class SelectLanguageInfoComponent;
class Table;

/// The popup in which the player chooses a language.
class SelectLanguageDialogueComponent : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;
  void Choose(std::string languageKey);  // marks a language, which "OK" then applies

 private:
  void ButtonPressedOke();

  Rows<SelectLanguageInfoComponent> SelectLanguageInfo;
  Ref<Table> Grid;
  Ref<Object> Frame;
  std::string SelectedLanguageKey_;
};
