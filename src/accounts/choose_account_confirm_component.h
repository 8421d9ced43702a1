#pragma once

#include "ui/popups/popup_base.h"

class Button;
class Label;
class TextField;

/// Asks the player to type a code before one of their two profiles is given up. Its argument holds
/// the backend's answer as "data" and the profile to keep as "choosenUserData".
class ChooseAccountConfirmComponent : public PopupBase {
 public:
  void CustomStart(const Value& choice) override;
  void Closed() override;

 private:
  void OnCreate() override;
  bool IsCodeCorrect() const;
  void Confirmed();

  Ref<Label> txtSubtitle, txtFooter;
  Ref<TextField> CodeInput;
  Ref<Button> ConfirmButton;
  bool confirmed_ = false;
};
