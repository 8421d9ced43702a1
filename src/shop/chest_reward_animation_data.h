#pragma once

#include <glm/vec3.hpp>
#include <string>
#include <vector>

#include "engine/base/reply.h"
#include "net/reward_data.h"

/// A chest that waits to be opened before the player's eyes: the argument of the popup
/// "ChestAnimationReward", which takes the rewards out one by one.
struct ChestRewardAnimationData {
  std::vector<RewardData> items;
  int64_t itemId = -1;      // in place of the rewards: the backend opens this one of the inventory
  std::string chestType;    // the skin of its skeleton
  std::string prizeOrigin;  // for analytics
  Reply<> OnComplete;       // the popup closes

  // How it drops into its place, if it does.
  bool dropChest = true;
  glm::vec3 chestScale{150, 150, 150}, chestPos{0, 0, 0};
};
