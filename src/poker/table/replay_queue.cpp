#include "poker/table/replay_queue.h"

#include "engine/scene/class_table.h"

/// Views often acknowledge an event at once. A loop serves a thousand of them, after a stall, as
/// well as one, while calls inside calls would run into the limit for events.
void ReplayQueue::StartNext() {
  if (isReplaying_) return;
  isReplaying_ = true;
  while (!hasCurrent_ && !entries_.empty()) {
    hasCurrent_ = true;
    const ActionData entry = entries_.front();  // it may be removed meanwhile
    const long faults = FaultCount();           // those of the event's listeners count, too
    Replay(entry.function, entry.data);
    if (FaultCount() != faults) RemoveCurrent();
  }
  isReplaying_ = false;
}

void ReplayQueue::Replay(std::string_view operation, const Json& data) {
  Guarded(controller_, operation, [&] {
    if (!Call(controller_, operation, data)) throw std::runtime_error("there is no such operation");
  });
}

void ReplayQueue::RemoveCurrent() {
  if (std::exchange(hasCurrent_, false)) entries_.pop_front();
}
void ReplayQueue::Clear() {
  entries_.clear();
  hasCurrent_ = false;
}
