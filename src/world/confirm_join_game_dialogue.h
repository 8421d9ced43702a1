#pragma once

#include "ui/popups/popup_base.h"

class Label;

/// The popup that explains why another table can't be joined now, and offers to join it later.
class ConfirmJoinGameDialogue : public PopupBase {
 public:
  void CustomStart(const Value& reason) override;  // reason: a key of the language table
  void Close(bool checkForNextPopup = true, bool forceClosed = false) override;

 private:
  void JoinGame() { Close(); }
  void ClosePopup();  // also drops the table that was kept for later

  Ref<Label> Message;
};
