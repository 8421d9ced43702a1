#pragma once

#include "ui/popups/popup_base.h"

/// Suggests connecting an e-mail address.
class ConnectEmailDialogue : public PopupBase {
 private:
  void ConnectPressed();
};
