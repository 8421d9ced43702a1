#pragma once

#include "poker/table/replay_queue.h"

class BlackjackClientServerServiceComponent;

/// Passes a room's commands on to the controller of the blackjack table: some immediately, the
/// events of a round one after the other. The view decides how long each of them stays current.
class BlackjackEventQueue : public ReplayQueue {
 public:
  using ReplayQueue::ReplayQueue;

  /// Subscribes to all commands and handles them as BlackjackController::Commands() specifies.
  void ListenTo(BlackjackClientServerServiceComponent& client, const Tracked& listener);
  void Poll();                        // call it on each frame
  void EndCurrentIn(double seconds);  // ends the current event, if there is one

 private:
  void RemoveIfExpired();

  int framesWaited_ = 0;
};
