#pragma once

#include "engine/scene/manager.h"

/// What the pieces of one table tell each other.
class PokerEvents : public Tracked {
 public:
  Event<> OnLeaveRoom;
  void LeaveRoom() { OnLeaveRoom(); }
};

/// Knows the events of every table. There are no tables yet.
class PokerEventHandler : public Manager<PokerEventHandler> {
 public:
  /// By the id of the table's topmost object.
  Ref<PokerEvents> GetPokerEvents(uint32_t /*instanceId*/) const { return {}; }
};
