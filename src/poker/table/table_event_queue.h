#pragma once

#include "poker/table/replay_queue.h"

class PokerClientServerServiceComponent;
struct RoomCommand;

/// Hands the controller of a poker table what its room says: some of it at once, the events of a
/// hand as fast as the view can show them. When important ones pile up, the whole game runs three
/// times as fast.
class TableEventQueue : public ReplayQueue {
 public:
  using ReplayQueue::ReplayQueue;

  /// Listens to all commands, and takes them as room_commands.h says.
  void Follow(PokerClientServerServiceComponent& client);
  void Poll();                          // on each frame
  void End();                           // with the session: nothing is replayed any more
  int heard() const { return heard_; }  // commands until now

 private:
  void Take(const RoomCommand& command, const Json& payload);
  void Hurry();

  bool isInRoom_ = false;
  bool isHurrying_ = false;
  int framesWaited_ = 0;
  int heard_ = 0;
};
