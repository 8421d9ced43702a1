#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "world/saloon_rules.h"

class Location;

/// One stake of a blackjack table.
struct BlackjackBet {
  std::string image;            // the picture of its button
  std::string tableChipsImage;  // the picture of its chips on the table
  int64_t value = 0;
  int minLevel = 0;
  int maxLevel = 200;
};

/// The rules of a blackjack saloon.
struct BlackjackTemplate : SaloonRules {
  explicit BlackjackTemplate(const Json& record);  // record: a saloon's "template"

  std::vector<BlackjackBet> bets;  // in the server's order, because groups refer to their indices
};

/// Returns the stakes of a saloon's tables.
std::vector<BlackjackBet> BlackjackBetsAt(const Location& saloon);
