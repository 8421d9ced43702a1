#include "world/poker_template.h"

#include <algorithm>

#include "engine/base/text.h"

PokerTemplate::PokerTemplate(const Json& record) {
  record.TryGet("worldTemplateId", worldTemplateId);
  record.TryGet("description", description);
  record.TryGet("saloonType", saloonType);
  record.TryGet("languageKeyDescription", languageKeyDescription);
  record.TryGet("badge", badge);
  record.TryGet("level", level);
  record.TryGet("unlockPrice", unlockPrice);
  record.TryGet("areaId", areaId);

  record.TryGet("minBuyInValue", minBuyInValue);
  record.TryGet("maxBuyInValue", maxBuyInValue);
  record.TryGet("minBuyInType", minBuyInType);
  record.TryGet("maxBuyInType", maxBuyInType);
  record.TryGet("feeCostValue", feeCostValue);
  record.TryGet("feeCostType", feeCostType);
  record.TryGet("rematchCostValue", rematchCostValue);
  record.TryGet("rematchCostType", rematchCostType);
  record.TryGet("rake", rake);
  record.TryGet("rakeDivider", rakeDivider);
  record.TryGet("playNowBrLow", playNowBrLow);
  record.TryGet("playNowBrHigh", playNowBrHigh);

  record.TryGet("seatCount", seatCount);
  record.TryGet("minPlayersRequired", minPlayersRequired);
  record.TryGet("maxBotCount", maxBotCount);
  record.TryGet("userDecisionTime", userDecisionTime);
  record.TryGet("averageWaitTime", averageWaitTime);
  xpMultiplier = record["xpMultiplier"].As<float>();  // rounded to single precision
  record.TryGet("privateGameOption", privateGameOption);
  record.TryGet("autoTopOffOption", autoTopOffOption);
  maxTablesForMultitable = std::min(record["maxTablesForMultitable"].As<int>(), 4);

  record.TryGet("tournamentStartingChips", tournamentStartingChips);
  record.TryGet("blindRaiseAfterSeconds", blindRaiseAfterSeconds);
  for (const Json& entry : record["prizeDistribution"].items())
    prizeDistribution.push_back({entry.As<int64_t>(), int(prizeDistribution.size())});
  for (const Json& entry : record["spinAndPlaySubConfig"].items())
    if (entry.Has("buyin") && entry.Has("maxPrize"))
      spinAndPlayConfigs.push_back({entry["buyin"].As<int64_t>(), entry["maxPrize"].As<int64_t>()});
  int blindLevel = 0;  // also counts incomplete levels, which are skipped
  for (const Json& entry : record["blindLevels"].items()) {
    if (entry.Has("smallBlind") && entry.Has("bigBlind")) {
      blindLevels.push_back(
          {Blind::TYPE_SMALL_BLIND, blindLevel, entry["smallBlind"].As<int64_t>()});
      blindLevels.push_back({Blind::TYPE_BIG_BLIND, blindLevel, entry["bigBlind"].As<int64_t>()});
    }
    ++blindLevel;
  }

  record.TryGet("locationIcon", locationIcon);
  record.TryGet("locationIconUrl", locationIconUrl);
  unlockImageUrl = WithoutBackslashes(record.Get("unlockImageUrl", ""));
  multiTableImageUrlHD = WithoutBackslashes(record.Get("multiTableImageUrlHD", ""));
  multiTableImageUrlSD = WithoutBackslashes(record.Get("multiTableImageUrlSD", ""));
}
