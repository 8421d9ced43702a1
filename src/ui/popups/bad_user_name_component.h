#pragma once

#include "ui/popups/popup_base.h"

/// Tells the player that the chosen name isn't available.
class BadUserNameComponent : public PopupBase {
 private:
  void OkeConfirm() { Close(); }
};
