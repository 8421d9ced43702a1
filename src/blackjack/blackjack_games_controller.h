#pragma once

#include "engine/scene/manager.h"

class BaseClientServerServiceComponent;

/// All open blackjack tables. There are none yet.
class BlackjackGamesController : public Manager<BlackjackGamesController> {
 public:
  Event<> OnBlackjackStarted;
  Event<> OnAllGameSessionsEnded;
  Event<> OnConnectionSmartfoxLost;
  Event<Ref<BaseClientServerServiceComponent>> OnConnectionFailed;

  bool playingBlackjack = false;

  void StopGames() {}
};
