#pragma once

#include "ui/popups/popup_base.h"

/// Invites the player to connect an e-mail address.
class ConnectEmailDialogue : public PopupBase {
 private:
  void ConnectPressed();
};
