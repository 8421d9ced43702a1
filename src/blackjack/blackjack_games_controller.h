#pragma once

#include <string>

#include "engine/scene/manager.h"

class BaseClientServerServiceComponent;
class BlackjackController;
class Location;

/// All open blackjack tables. There are none yet: a notice says so, and its end is that of the
/// game.
class BlackjackGamesController : public Manager<BlackjackGamesController> {
 public:
  void StartBlackjackGame(const std::string& saloonId, const std::string& gameId,
                          const std::string& uid, bool reconnect, bool freshStart);
  void LeaveCurrentGame() {}
  void StopGames() {}

  Event<> OnBlackjackStarted;
  bool playingBlackjack = false;
};

/// So many stakes from a place on, or those that there are.
std::vector<BlackjackBet> SomeBets(const std::vector<BlackjackBet>& all, size_t first,
                                   size_t count = 4);
