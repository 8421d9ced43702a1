#pragma once

#include "hints/hint_base.h"

/// Suggests that the player leave the table for a saloon that they have just unlocked.
class HintUnlockedSaloon : public HintBase {
 public:
  bool CustomValidation() override;

 private:
  void OnEnable() override;
  void ButtonLetsGo();
  void ButtonNoThanks();
  void Report(const std::string& step) const;
};
