#include "blackjack/blackjack_template.h"

BlackjackTemplate::BlackjackTemplate(const Json& record)
    : level(record["level"].As<int>()),
      saloonType(record["saloonType"].As<std::string>()),
      description(record["description"].As<std::string>()),
      worldTemplateId(record["worldTemplateId"].As<int64_t>()),
      unlockPrice(record["unlockPrice"].As<int>()) {
  for (const Json& entry : record["blackjackLevels"].items())
    bets.push_back({entry["image"].As<std::string>(), entry["tableImage"].As<std::string>(),
                    entry["value"].As<int64_t>()});
}
