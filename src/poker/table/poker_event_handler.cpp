#include "poker/table/poker_event_handler.h"

#include "engine/scene/class_table.h"

template class ClassTable<PokerEventHandler>;

void PokerEventHandler::AddPokerEvents(uint32_t instanceId, int viewId) {
  std::unique_ptr<PokerEvents>& hub = hubs_[instanceId];
  if (!hub) hub = std::make_unique<PokerEvents>();
  instanceIds_.emplace(viewId, instanceId);
}
void PokerEventHandler::RemovePokerEvents(int viewId) {
  const auto found = instanceIds_.find(viewId);
  if (found != instanceIds_.end()) RemovePokerEventsOf(found->second);
}
void PokerEventHandler::RemovePokerEventsOf(uint32_t instanceId) {
  std::erase_if(instanceIds_, [=](const auto& one) { return one.second == instanceId; });
  hubs_.erase(instanceId);
}

Found<PokerEvents> PokerEventHandler::GetPokerEvents(uint32_t instanceId) const {
  const auto found = hubs_.find(instanceId);
  if (found != hubs_.end()) return found->second.get();
  LogError("There is no PokerEventHandler with the instanceId " + std::to_string(instanceId));
  return nullptr;
}
Found<PokerEvents> PokerEventHandler::GetPokerEventsWithViewId(int viewId) const {
  const auto found = instanceIds_.find(viewId);
  if (found != instanceIds_.end()) return GetPokerEvents(found->second);
  LogError("There is no PokerEventHandler with the viewId " + std::to_string(viewId));
  return nullptr;
}
