#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "world/saloon_rules.h"

/// One blind of a tournament's schedule.
struct Blind {
  static constexpr int TYPE_SMALL_BLIND = 0, TYPE_BIG_BLIND = 1;

  int type = TYPE_SMALL_BLIND;
  int level = 0;  // from 0
  int64_t amount = 0;
};
struct Prize {
  int64_t prize = 0;
  int place = 0;  // 0: the winner
};
struct SpinAndPlayConfig {
  int64_t buyin = 0;
  int64_t maxPrize = 0;
};

/// The rules of a poker saloon's tables.
struct PokerTemplate : SaloonRules {
  explicit PokerTemplate(const Json& record);  // record: a saloon's "template"

  std::string languageKeyDescription;
  std::string badge;  // the type of badge that its tournaments advance
  int64_t areaId = 0;

  // What a seat costs.
  int64_t minBuyInValue = 0, maxBuyInValue = 0;
  std::string minBuyInType, maxBuyInType;
  int64_t feeCostValue = 0;
  std::string feeCostType;
  int64_t rematchCostValue = 0;
  std::string rematchCostType;
  int64_t rake = 0;
  int rakeDivider = 0;
  int64_t playNowBrLow = 0, playNowBrHigh = 0;  // the bankrolls that "Play now" sends here

  // The table.
  int seatCount = 0;
  int minPlayersRequired = 0;
  int maxBotCount = 0;
  int userDecisionTime = 0;  // seconds
  int averageWaitTime = 0;   // seconds, until a tournament is full
  double xpMultiplier = 0;
  int privateGameOption = 0;  // above 0: private games are offered
  int autoTopOffOption = 0;   // above 0: the automatic top-off is offered
  int maxTablesForMultitable = 0;

  // Tournaments.
  int64_t tournamentStartingChips = 0;
  int blindRaiseAfterSeconds = 0;
  std::vector<Blind> blindLevels;  // for each level the small blind, then the big blind
  std::vector<Prize> prizeDistribution;
  std::vector<SpinAndPlayConfig> spinAndPlayConfigs;

  // Pictures.
  int locationIcon = -1;
  std::string locationIconUrl;  // as sent by the server, with backslashes
  std::string unlockImageUrl;
  std::string multiTableImageUrlHD, multiTableImageUrlSD;
};
