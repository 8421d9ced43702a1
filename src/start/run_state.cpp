#include "start/run_state.h"

#include <fmt/format.h>

#include "engine/scene/class_table.h"

template class ClassTable<RunState>;

void RunSteps(const Component& owner, std::initializer_list<StartStep> steps) {
  for (const auto& [name, step] : steps) CallGuarded(owner, name, step);
}

void RunState::OnStart() { object().name = type().name; }

void RunState::OnFrame() {
  if (isInstanceDone_ && !Error) GoNext();
}

void RunState::GoNext() {
  if (hasSuccessor_) return;
  const ComponentClass* next = *nextState;
  Error = !next || !IsKindOf(*next, typeid(RunState));
  if (!next) return Log(LogLevel::Info, "ERROR! The next state has not been defined!");
  if (Error)
    return LogError("ERROR: Cannot use state: " + std::string(next->name) +
                    "\nAre you sure it inherits from RunState and all events are decoupled?");
  Log(LogLevel::Info, fmt::format("Changing state from {} to {}", type().name, next->name));
  auto& state = static_cast<RunState&>(object().Add(*next));
  object().name = "Run State: " + std::string(next->name);
  previous = &type();
  hasSuccessor_ = true;
  Destroy();
  (*RunStateChangeEvent)(state);
}

void RunState::GoPrevious() {
  if (!*previous) return Log(LogLevel::Info, "ERROR: No previous state defined!");
  nextState = *previous;
  GoNext();
}
