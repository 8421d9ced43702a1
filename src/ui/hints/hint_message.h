#pragma once

#include "ui/hints/hint_base.h"

/// Any press anywhere closes it, and reaches what lies there as well.
class HintMessage : public HintBase {
 private:
  void OnFrame() override;
};
