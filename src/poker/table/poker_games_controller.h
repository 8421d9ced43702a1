#pragma once

#include <string>

#include "engine/manager.h"

/// All open poker tables. There are none yet.
class PokerGamesController : public Manager<PokerGamesController> {
 public:
  bool playingPoker = false;

  std::string CurrentGameId() const { return ""; }  // of the table in view
  void PreLoadPokerUI() {}
  void RestartGames() {}
  void StopGames() {}
};
