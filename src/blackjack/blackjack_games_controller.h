#pragma once

#include <string>

#include "engine/scene/manager.h"

class BaseClientServerServiceComponent;

/// All open blackjack tables. There are none yet: a notice says so, and its end is that of the
/// game.
class BlackjackGamesController : public Manager<BlackjackGamesController> {
 public:
  void StartBlackjackGame(const std::string& saloonId, const std::string& gameId,
                          const std::string& uid, bool reconnect, bool freshStart);
  void LeaveCurrentGame() {}
  void StopGames() {}

  Event<> OnBlackjackStarted;
  Event<> OnAllGameSessionsEnded;
  Event<> OnConnectionSmartfoxLost;
  Event<Ref<BaseClientServerServiceComponent>> OnConnectionFailed;

  bool playingBlackjack = false;
};
