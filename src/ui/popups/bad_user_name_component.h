#pragma once

#include "ui/popups/popup_base.h"

/// Tells that the chosen name can't be had.
class BadUserNameComponent : public PopupBase {
 private:
  void OkeConfirm() { Close(); }
};
