#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "net/reward_data.h"

/// One level of the player: what completes it and what that pays.
struct LevelData {
  explicit LevelData(const Json& entry);  // of the game data's "levelList"

  int levelId;
  std::string levelName;
  int64_t xpNeeded;  // within this level
  int image;         // id of its icon
  std::vector<RewardData> rewards;
};
