#pragma once

#include <string>

#include "engine/manager.h"

/// All open poker tables. There are none yet.
class PokerGamesController : public Manager<PokerGamesController> {
 public:
  bool playingPoker = false;
  std::string nextRoomToJoin, nextUidToJoin;  // when the present game is over

  std::string CurrentGameId() const { return ""; }  // of the table in view
  void PreLoadPokerUI() {}
  void RestartGames() {}
  void StopGames() {}
};
