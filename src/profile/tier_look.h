#pragma once

#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <string_view>

#include "engine/drawing/styles.h"

/// How a table shows the status tier of a player.
struct TierLook {
  std::string_view status;  // PlayerStatusInfo::statusName
  std::string stripe;       // behind his name
  std::string emblem;       // in a tag, for boxes and rows
  std::string greeting;     // when he sits down
  glm::vec2 greetingSize;
  std::optional<Color> chips = {};  // the colour of his amount
  bool isTop = false;               // one of the three that shine during their turn
};
/// None for who has no tier.
const TierLook* TierLookOf(std::string_view status);
