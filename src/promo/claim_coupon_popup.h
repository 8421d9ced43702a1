#pragma once

#include <string>

#include "ui/popups/popup_base.h"

class Label;
class LoadingIndicator;
class TextField;

/// The popup in which the player redeems a coupon. A text as its argument fills in the code.
class ClaimCouponPopup : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;

 private:
  void OnCreate() override;
  void ButtonClaimPressed();

  Ref<TextField> CodeInput;
  Ref<Label> WarningLabel;
  Ref<LoadingIndicator> Waiting;
  std::string sent_;  // the code that was sent last
};
