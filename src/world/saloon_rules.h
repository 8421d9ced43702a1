#pragma once

#include <cstdint>
#include <string>

/// What every game tells of a saloon's tables.
struct SaloonRules {
  virtual ~SaloonRules() = default;

  int64_t worldTemplateId = 0;
  std::string description;
  std::string saloonType;
  int level = 0;                   // from which on the player may enter
  int unlockPrice = 0;             // in gold, to enter earlier
  int64_t minBet = 0, maxBet = 0;  // where one plays against the house
};
