#pragma once

#include "ui/popups/popup_base.h"

/// Tells an advanced player that the beginners' saloon is closed to them.
class SaloonClosedDialogueComponent : public PopupBase {
 private:
  void ButtonPressedOke() { Close(); }
};
