#pragma once

#include "ui/popups/popup_base.h"

class Button;
class Label;
class TextField;

/// Has the player type a code before the profile that he didn't choose is lost. Its argument holds
/// the backend's answer as "data" and the chosen profile as "choosenUserData".
class ChooseAccountConfirmComponent : public PopupBase {
 public:
  void CustomStart(const Value& choice) override;
  void Closed() override;

 private:
  void OnCreate() override;
  bool IsTyped() const;
  void Confirmed();

  Ref<Label> txtSubtitle, txtFooter;
  Ref<TextField> CodeInput;
  Ref<Button> ConfirmButton;
  bool confirmed_ = false;
};
