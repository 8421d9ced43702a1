#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "net/reward_data.h"

/// A level of the player: the experience that completes it and the rewards for that.
struct LevelData {
  explicit LevelData(const Json& entry);  // an element of "levelList" in the game data

  int levelId;
  std::string levelName;
  int64_t xpNeeded;  // experience needed within this level
  int image;         // id of its icon
  std::vector<RewardData> rewards;
};
