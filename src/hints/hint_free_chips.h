#pragma once

#include "hints/hint_base.h"

/// Hands the new player the chips that the tutorial held back, and closes by itself.
class HintFreeChips : public HintBase {
 private:
  void ShowHint() override;
  Routine GiveChips(double delay);

  static constexpr int initialChips = 30000;  // as analytics know them
};
