#pragma once

#include "hints/hint_base.h"

/// Closes at any press, once it can be read. The press also reaches what is below it. It closes as
/// well when another popup opens.
class HintMessage : public HintBase {
 public:
  HintMessage() { ForceCloseWhenOtherOpens = true; }

 private:
  void OnFrame() override;
};
