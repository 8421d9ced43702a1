#pragma once

#include "hints/hint_base.h"

class LoadingIndicator;

/// Asks whom the player wants to be. The backend's consent closes it.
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
