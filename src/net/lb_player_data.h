#pragma once

#include <cstdint>
#include <string>

#include "engine/data/json.h"

/// One row of a leaderboard: a player or a team. Results name their winners alike.
struct LbPlayerData {
  LbPlayerData() = default;
  explicit LbPlayerData(const Json& row);

  int64_t userId = -1;
  int rank = -1;
  std::string name = "UNKNOWN";  // as it is shown
  int64_t score = 0;
  std::string trophyKey;  // "BRONZE" to "DIAMOND" in any case; "" or "NONE": none
  std::string avatarImageUrl;
  int64_t avatarImageId = -1;
  int64_t teamId = -1;
  int64_t bwGoldReward = -1, bwChipReward = -1;  // of a Big Win
};
