#pragma once

#include <cstdint>
#include <string>

#include "engine/data/json.h"

/// A row of a leaderboard: a player or a team. Winners in results have the same format.
struct LbPlayerData {
  LbPlayerData() = default;
  explicit LbPlayerData(const Json& row);

  int64_t userId = -1;
  int rank = -1;
  std::string name = "UNKNOWN";  // ready to be shown
  int64_t score = 0;
  std::string trophyKey;  // "BRONZE" to "DIAMOND", in any case; "" or "NONE": no trophy
  std::string avatarImageUrl;
  int64_t avatarImageId = -1;
  int64_t teamId = -1;
  int64_t bwGoldReward = -1, bwChipReward = -1;  // rewards in a Big Win
};
