#pragma once

#include "ui/popups/popup_base.h"

/// The popup that asks whether the player really wants to leave.
class QuitGameComponent : public PopupBase {
 private:
  void YesPressed();
  void NoPressed() { Close(); }
};
