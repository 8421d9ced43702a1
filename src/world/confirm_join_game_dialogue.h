#pragma once

#include "ui/popups/popup_base.h"

class Label;

/// Tells why a further table can't be joined now.
class ConfirmJoinGameDialogue : public PopupBase {
 public:
  void CustomStart(const Value& reason) override;  // a key of the language table
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;

 private:
  void JoinGame() { Close(); }
  void ClosePopup();  // and forget the table

  Ref<Label> Message;
};
