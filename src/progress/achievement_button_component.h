#pragma once

#include "ui/topbar/badge_button.h"

/// The way to the achievements, with the number of those to claim.
class AchievementButtonComponent : public BadgeButton {
 private:
  void ButtonPressed();
};
