#pragma once

#include "hints/hint_base.h"

/// Offers to leave the table for a saloon that has just opened to the player.
class HintUnlockedSaloon : public HintBase {
 public:
  bool CustomValidation() override;

 private:
  void OnEnable() override;
  void ButtonLetsGo();
  void ButtonNoThanks();
  void Report(const std::string& step) const;
};
