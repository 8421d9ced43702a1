#pragma once

#include "engine/data/json.h"

struct Member;

/// A table's event that waits to be replayed.
struct ActionData {
  Json data;                 // the server's message
  const Member* function;    // the controller's operation that replays it
  bool isImportant = false;  // poker: speeds up the game while another important one is shown
  double endsAt = 0;         // blackjack: Unix time when it ends; 0: not known yet
};
