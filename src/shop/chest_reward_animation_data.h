#pragma once

#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/base/callback.h"
#include "net/reward_data.h"

/// A chest to open on the screen: the argument of the popup "ChestAnimationReward", which shows its
/// rewards one by one.
struct ChestRewardAnimationData {
  std::vector<RewardData> items;
  int64_t itemId = -1;      // instead of `items`: the chest of the inventory that the backend opens
  std::string chestType;    // the skin of the chest's skeleton
  std::string prizeOrigin;  // for analytics
  Callback<> OnComplete;    // all rewards have been credited

  // Whether the chest drops into place; its scale (in percent) and position at the start.
  bool dropChest = true;
  glm::vec3 chestScale{150, 150, 150}, chestPos{0, 0, 0};
};
