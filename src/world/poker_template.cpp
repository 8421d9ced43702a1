#include "world/poker_template.h"

#include <algorithm>

#include "engine/base/text.h"

PokerTemplate::PokerTemplate(const Json& record) {
  const auto read = [&](const char* key, auto& to) { record.TryGet(key, to); };
  read("worldTemplateId", worldTemplateId);
  read("description", description);
  read("saloonType", saloonType);
  read("languageKeyDescription", languageKeyDescription);
  read("badge", badge);
  read("level", level);
  read("unlockPrice", unlockPrice);
  read("areaId", areaId);

  read("minBuyInValue", minBuyInValue);
  read("maxBuyInValue", maxBuyInValue);
  read("minBuyInType", minBuyInType);
  read("maxBuyInType", maxBuyInType);
  read("feeCostValue", feeCostValue);
  read("feeCostType", feeCostType);
  read("rematchCostValue", rematchCostValue);
  read("rematchCostType", rematchCostType);
  read("rake", rake);
  read("rakeDivider", rakeDivider);
  read("playNowBrLow", playNowBrLow);
  read("playNowBrHigh", playNowBrHigh);

  read("seatCount", seatCount);
  read("minPlayersRequired", minPlayersRequired);
  read("maxBotCount", maxBotCount);
  read("userDecisionTime", userDecisionTime);
  read("averageWaitTime", averageWaitTime);
  xpMultiplier = record["xpMultiplier"].As<float>();  // rounded to single precision
  read("privateGameOption", privateGameOption);
  read("autoTopOffOption", autoTopOffOption);
  maxTablesForMultitable = std::min(record["maxTablesForMultitable"].As<int>(), 4);

  read("tournamentStartingChips", tournamentStartingChips);
  read("blindRaiseAfterSeconds", blindRaiseAfterSeconds);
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

  read("locationIcon", locationIcon);
  read("locationIconUrl", locationIconUrl);
  unlockImageUrl = WithoutBackslashes(record.Get("unlockImageUrl", ""));
  multiTableImageUrlHD = WithoutBackslashes(record.Get("multiTableImageUrlHD", ""));
  multiTableImageUrlSD = WithoutBackslashes(record.Get("multiTableImageUrlSD", ""));
}
