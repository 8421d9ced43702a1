#pragma once

#include "ui/popups/popup_base.h"

class Label;
class LoadingIndicator;
class TextField;
struct ReferralActivateResponse;

/// The popup in which new players enter the code of whoever invited them, and get a reward.
class ReferFriendMenu : public PopupBase {
 public:
  bool CustomCheck(const Value& argument) override;
  void CustomStart(const Value& argument) override;

 private:
  void ButtonReceivePressed();
  void OnInputChanged();
  void OnReferralActivated(const ReferralActivateResponse& response);

  Ref<TextField> CodeInput;
  Ref<Label> HintReceiveLabel, WarningLabel;
  Ref<LoadingIndicator> Waiting;
};
