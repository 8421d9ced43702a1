#pragma once

#include "poker/table/replay_queue.h"

class BlackjackClientServerServiceComponent;

/// Hands the controller of a blackjack table what its room says: some of it at once, the events of
/// a round one after the other. The view tells for how long each of them stays current.
class BlackjackEventQueue : public ReplayQueue {
 public:
  using ReplayQueue::ReplayQueue;

  /// Listens to all commands, and takes them as blackjack_commands.h says.
  void Follow(BlackjackClientServerServiceComponent& client, const Tracked& listener);
  void Poll();                     // on each frame
  void ReleaseIn(double seconds);  // the current event; harmless when there is none

 private:
  void RemoveIfOver();

  int framesWaited_ = 0;
};
