#pragma once

#include "ui/popups/popup_base.h"

/// Asks whether the player really wants to leave.
class QuitGameComponent : public PopupBase {
 public:
  static inline const PopupEntry popup{"QuitGamePopup", PopupHost::Holder};

 private:
  void YesPressed();
  void NoPressed() { Close(); }
};
