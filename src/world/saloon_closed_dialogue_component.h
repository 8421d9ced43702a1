#pragma once

#include "ui/popups/popup_base.h"

/// Tells who has outgrown the first saloon that it is closed to him.
class SaloonClosedDialogueComponent : public PopupBase {
 private:
  void ButtonPressedOke() { Close(); }
};
