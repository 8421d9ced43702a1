#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/drawing/styles.h"

/// The look of a status tier at a table.
struct TierLook {
  std::string_view status;  // PlayerStatusInfo::statusName
  std::string stripe;       // the picture behind the player's name
  std::string emblem;       // the picture on tags, in boxes and rows
  std::string greeting;     // the picture shown when the player sits down
  glm::vec2 greetingSize;
  std::optional<Color> chips = {};  // the colour of the player's amount
  bool isTop = false;               // one of the three that shine during the player's turn
};
/// Returns nullptr if the player has no tier.
const TierLook* TierLookOf(std::string_view status);
