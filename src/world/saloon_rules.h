#pragma once

#include <cstdint>
#include <string>

/// The rules that the tables of all games have in common.
struct SaloonRules {
  virtual ~SaloonRules() = default;

  int64_t worldTemplateId = 0;
  std::string description;
  std::string saloonType;
  int level = 0;                   // the minimum level to enter
  int unlockPrice = 0;             // in gold, to enter below that level
  int64_t minBet = 0, maxBet = 0;  // in games against the house
};
