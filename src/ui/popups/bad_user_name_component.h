#pragma once

#include "ui/popups/popup_base.h"

/// Tells that the chosen name can't be had.
class BadUserNameComponent : public PopupBase {
 public:
  static inline const PopupEntry popup{"BadUserNamePopup", PopupHost::Holder};

 private:
  void OkeConfirm() { Close(); }
};
