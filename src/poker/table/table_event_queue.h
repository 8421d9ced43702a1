#pragma once

#include <span>

#include "poker/table/replay_queue.h"

class PokerClientServerServiceComponent;
struct RoomCommand;

/// Passes the commands of a poker room on to the table's controller: some at once, the events of a
/// hand as fast as the view can show them. While important events pile up, the whole game runs at
/// three times its speed.
class TableEventQueue : public ReplayQueue {
 public:
  using ReplayQueue::ReplayQueue;

  /// Listens to the room's commands and handles them as the list says.
  void ListenTo(PokerClientServerServiceComponent& client, std::span<const RoomCommand> commands);
  void Poll();  // call on each frame
  void End();   // drops all events; call when the session ends
  int commandCount() const { return commandCount_; }  // number of commands received so far

 private:
  void HandleCommand(const RoomCommand& command, const Json& payload);
  void RaiseSpeed();

  bool isInRoom_ = false;
  bool isSpedUp_ = false;
  int framesWaited_ = 0;
  int commandCount_ = 0;
};
