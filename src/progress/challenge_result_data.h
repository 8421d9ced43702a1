#pragma once

#include <cstdint>
#include <string>

#include "engine/data/json.h"

/// The winner of a challenge's game, from the "headsup_results" message.
struct ChallengeResultData {
  ChallengeResultData() = default;
  explicit ChallengeResultData(const Json& payload) {
    const Json winner = payload["playerData"];
    winner.TryGet("userId", UserId);
    winner.TryGet("name", Name);
    winner.TryGet("avatarUrl", AvatarUrl);
    winner.TryGet("hatId", HatId);
  }

  int64_t UserId = -1;
  std::string Name;
  std::string AvatarUrl;
  int64_t HatId = -1;
};
