#pragma once

#include "ui/popups/popup_base.h"

/// Invites the player to connect an e-mail address.
class ConnectEmailDialogue : public PopupBase {
 public:
  static inline const PopupEntry popup{"ConnectEmailPopup"};

 private:
  void ConnectPressed();
};
