#pragma once

#include <cstdint>
#include <vector>

#include "engine/data/json.h"

// The room's messages about its tournament. Places count from 0, which is the winner's.

/// The message "blinds_raised".
struct RaiseBlindsData {
  RaiseBlindsData() = default;
  explicit RaiseBlindsData(const Json& payload);

  int64_t smallBlind = 0, bigBlind = 0;
  int64_t blindLevel = 0;
};

/// The message "sit_n_go_results".
struct SitNGoResultData {
  SitNGoResultData() = default;
  explicit SitNGoResultData(const Json& payload);

  int place = 0;
  int64_t prize = 0;
  bool badgeProgressionMade = false;
  int tournamentDuration = 0;  // seconds
};

/// The messages "spin_and_play_spin", which starts the prize wheel, and "spin_and_play_results",
/// which reports the player's prize.
struct SpinAndPlaySpinData {
  struct SpinPrizeData {  // a segment of the wheel
    int64_t prize = 0;
    int multi = 0;
    int chance = 0;
  };

  SpinAndPlaySpinData() = default;
  explicit SpinAndPlaySpinData(const Json& payload);

  int64_t prize = 0;
  int place = 0;
  std::vector<SpinPrizeData> prizes;
};
