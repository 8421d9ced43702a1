#pragma once

#include "ui/popups/popup_base.h"

class Label;
class LoadingIndicator;
class TextField;

/// The popup in which the player sends a friend request, using the other player's code.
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
  int call_ = -1;  // the latest request; answers to earlier ones are ignored
};
