#pragma once

#include "ui/popups/popup_base.h"

/// The popup that tells an advanced player that the beginners' saloon is closed to them.
class SaloonClosedDialogueComponent : public PopupBase {
 private:
  void ButtonPressedOke() { Close(); }
};
