#pragma once

#include "ui/popups/popup_base.h"

/// The popup for a chosen name that isn't available.
class BadUserNameComponent : public PopupBase {
 private:
  void OkeConfirm() { Close(); }
};
