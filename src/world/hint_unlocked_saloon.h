#pragma once

#include "hints/hint_base.h"

/// The hint that suggests leaving the table for a saloon that the player has just unlocked.
class HintUnlockedSaloon : public HintBase {
 public:
  bool CustomValidation() override;

 private:
  void OnEnable() override;
  void ButtonLetsGo();
  void ButtonNoThanks();
  void Report(const std::string& step) const;
};
