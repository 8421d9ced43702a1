#pragma once

#include <string>

#include "engine/data/json.h"

/// One event of a table that waits to be replayed.
struct ActionData {
  Json data;             // the server's message
  std::string function;  // the operation of the controller that replays it
  double timeOut = 0;  // poker: 1 when it is important; blackjack: the deadline in Unix time, or 0
};
