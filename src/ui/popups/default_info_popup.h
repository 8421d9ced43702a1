#pragma once

#include "ui/popups/popup_base.h"

class Label;

/// A popup that explains something. Its argument is a key of the language table.
class DefaultInfoPopup : public PopupBase {
 public:
  void CustomStart(const Value& key) override;

 private:
  Ref<Label> infoText;
};
