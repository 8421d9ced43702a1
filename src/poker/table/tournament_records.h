#pragma once

#include <cstdint>
#include <vector>

#include "engine/data/json.h"

// What a poker room tells of its tournament. Places count from 0, the winner's.

/// "blinds_raised"
struct RaiseBlindsData {
  RaiseBlindsData() = default;
  explicit RaiseBlindsData(const Json& payload);

  int64_t smallBlind = 0, bigBlind = 0;
  int64_t blindLevel = 0;
};

/// "sit_n_go_results"
struct SitNGoResultData {
  SitNGoResultData() = default;
  explicit SitNGoResultData(const Json& payload);

  int place = 0;
  int64_t prize = 0;
  bool badgeProgressionMade = false;
  int tournamentDuration = 0;  // seconds
};

/// The prize wheel, and later what the player has won of it: "spin_and_play_spin" and
/// "spin_and_play_results".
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
