#include "blackjack/blackjack_template.h"

#include <algorithm>

#include "world/region.h"

BlackjackTemplate::BlackjackTemplate(const Json& record) {
  level = record["level"].As<int>();
  saloonType = record["saloonType"].As<std::string>();
  description = record["description"].As<std::string>();
  worldTemplateId = record["worldTemplateId"].As<int64_t>();
  unlockPrice = record["unlockPrice"].As<int>();
  for (const Json& entry : record["blackjackLevels"].items()) {
    const int64_t value = entry["value"].As<int64_t>();
    bets.push_back(
        {entry["image"].As<std::string>(), entry["tableImage"].As<std::string>(), value});
    minBet = minBet == 0 ? value : std::min(minBet, value);  // minBet 0: not set yet
    maxBet = std::max(maxBet, value);
  }
}

std::vector<BlackjackBet> BlackjackBetsAt(const Location& saloon) {
  const auto* rules = dynamic_cast<const BlackjackTemplate*>(saloon.rules.record().get());
  return rules ? rules->bets : std::vector<BlackjackBet>();
}
