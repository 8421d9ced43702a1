#pragma once

#include <functional>
#include <initializer_list>
#include <string_view>
#include <utility>

#include "engine/base/process_wide.h"
#include "engine/scene/manager.h"

/// One step of the start-up. The name is for the log.
using StartStep = std::pair<std::string_view, std::function<void()>>;
/// Runs the steps in order. An exception ends only its own step, so that no room can stop the game
/// from starting.
void RunSteps(const Component& owner, std::initializer_list<StartStep> steps);

/// One state of the start-up, which leads to the world map. Each state creates the next one and
/// destroys itself.
class RunState : public Manager<RunState> {
 public:
  static inline ProcessWide<const ComponentClass*> nextState{
      nullptr};  // set before Done() or GoNext()
  static inline ProcessWide<const ComponentClass*> previous{nullptr};
  static inline ProcessWide<Event<Ref<RunState>>> RunStateChangeEvent;  // passes the new state

  static void Done() { Instance().isInstanceDone_ = true; }  // calls GoNext() in the next frame
  static bool isDone() { return Instance().isInstanceDone_; }
  /// Switches to nextState now. Further calls do nothing.
  void GoNext();
  void GoPrevious();

  bool Error = false;  // there is no valid next state, so this one stays

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  bool isInstanceDone_ = false;
  bool hasSuccessor_ = false;
};
