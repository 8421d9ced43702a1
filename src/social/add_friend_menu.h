#pragma once

#include "ui/popups/popup_base.h"

class Label;
class LoadingIndicator;
class TextField;

/// The player asks somebody to be his friend, by that one's code.
class AddFriendMenu : public PopupBase {
 public:
  void CustomStart(const Value&) override { ShowSuccess(false); }

 private:
  void AddFriendPressed();
  void AddAnotherFriendPressed() { ShowSuccess(false); }
  void OnInputChanged();
  void OnFriendAdded(const Json& reply);
  void ShowSuccess(bool success);

  Ref<TextField> CodeInput;
  Ref<Label> MessageLabel, MessageSuccessLabel, WarningLabel;
  Ref<Object> Entry, ButtonAddAnother;
  Ref<LoadingIndicator> Waiting;
  int call_ = -1;  // whose answer counts: not that of an earlier opening
};
