#pragma once

#include "hints/hint_base.h"

/// Gives new players the chips that the tutorial has held back, then closes.
class HintFreeChips : public HintBase {
 public:
  Routine giveChips();  // called when the hint is shown
  /// Does the same in real time, however fast the game runs. In a FREEDOM tutorial the hint stays
  /// open.
  Routine giveChipsDirect();

 private:
  void ShowHint() override;
  void ReleaseChips();

  static constexpr int initialChips = 30000;  // the amount reported to analytics
};
