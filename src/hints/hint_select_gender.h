#pragma once

#include "hints/hint_base.h"

class LoadingIndicator;

/// Asks the player for their character. Closes when the backend has accepted the choice.
class HintSelectGender : public HintBase {
 private:
  void OnCreate() override;
  void ButtonMale() { SelectGender("male"); }
  void ButtonFemale() { SelectGender("female"); }
  void SelectGender(const std::string& gender);
  void OnNameChanged(int) { CloseHint(false); }

  Ref<LoadingIndicator> loadingIndicator_;
  bool isNicknameRefused_ = false;
};
