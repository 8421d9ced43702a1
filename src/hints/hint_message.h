#pragma once

#include "hints/hint_base.h"

/// Any press anywhere closes it once it can be read, and reaches what lies there as well. So does
/// whatever else opens.
class HintMessage : public HintBase {
 public:
  HintMessage() { ForceCloseWhenOtherOpens = true; }

 private:
  void OnFrame() override;
};
