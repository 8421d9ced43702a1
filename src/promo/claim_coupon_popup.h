#pragma once

#include <string>

#include "ui/popups/popup_base.h"

class Label;
class LoadingIndicator;
class TextField;

/// Takes a coupon. A text as its argument is typed already.
class ClaimCouponPopup : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;

 private:
  void OnCreate() override;
  void ButtonClaimPressed();

  Ref<TextField> CodeInput;
  Ref<Label> WarningLabel;
  Ref<LoadingIndicator> Waiting;
  std::string sent_;
};
