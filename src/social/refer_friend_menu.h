#pragma once

#include "ui/popups/popup_base.h"

class Label;
class LoadingIndicator;
class TextField;
struct ReferralActivateResponse;

/// A new player enters the code of who has invited him, and is paid for it.
class ReferFriendMenu : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;

 private:
  void ButtonReceivePressed();
  void OnInputChanged();
  void OnReferralActivated(const ReferralActivateResponse& response);

  Ref<TextField> CodeInput;
  Ref<Label> HintReceiveLabel, WarningLabel;
  Ref<LoadingIndicator> Waiting;
};
