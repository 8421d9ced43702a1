#pragma once

#include <string>
#include <vector>

#include "engine/drawing/styles.h"
#include "net/lb_player_data.h"

/// The prize for a place in a Big Win event.
struct LbBigWinData {
  int place = 0;
  int64_t prizeChips = 0, prizeGold = 0;
};

/// The colours of a button and of the board that it opens. Alpha 0: the backend hasn't sent any.
struct LbColors {
  /// `stripes` is for the awning of an event.
  Color background{0, 0, 0, 0}, stripes{0, 0, 0, 0};
};

/// One leaderboard: a period of an area, or an event.
struct LbTypeData {
  LbTypeData() = default;
  LbTypeData(const Json& data, int newTypeId);

  const std::string& key() const { return languageTypeKeyName; }
  bool IsBigWin() const { return !bigWinList.empty(); }
  bool IsChallenge() const { return leaderboardType == "weekly_challenge"; }
  const LbBigWinData* PrizeOf(int place) const;  // nullptr: no prize

  int typeId = 0;  // the index in the backend's list
  int orderId = 0;
  bool isActive = false;
  std::string typeName;
  std::string languageTypeKeyName, leaderboardType;
  int64_t resetTime = 0;  // Unix time in seconds at which the period ends
  std::vector<LbPlayerData> playerList, friendList;
  std::vector<LbBigWinData> bigWinList;
  int64_t bwChipsPot = 0, bwGoldPot = 0;
  bool isSpecialEvent = false, isTeamleaderboard = false;
  LbColors colors;
};

/// The leaderboards of an area, of all events or of the teams.
struct LbCatData {
  static constexpr int64_t teams = 9001, events = 9002;

  LbCatData() = default;
  explicit LbCatData(const Json& data);

  int64_t areaId = 0;
  int orderId = 0;
  bool isActive = false;
  std::string areaName;
  std::string languageKeyName;
  std::vector<LbTypeData> typeList;  // sorted by orderId
  bool isSpecialEvent = false, isTeamLeaderboard = false;
  LbColors colors;
};

/// All leaderboards, sorted by orderId.
struct LeaderboardData {
  LeaderboardData() = default;
  explicit LeaderboardData(const Json& reply);

  const LbCatData* Find(int64_t areaId) const;
  std::vector<LbCatData> categoryList;
};
