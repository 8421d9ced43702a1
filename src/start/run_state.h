#pragma once

#include <functional>
#include <initializer_list>
#include <string_view>
#include <utility>

#include "engine/base/lasting.h"
#include "engine/scene/manager.h"

/// What a start does for one neighbour, with a name for the log.
using StartStep = std::pair<std::string_view, std::function<void()>>;
/// Takes all steps in their order. One that throws ends itself only: no neighbour stops the game.
void TakeSteps(const Component& who, std::initializer_list<StartStep> steps);

/// One step on the way from the start to the world map, and the machine that goes on to the next:
/// each state makes the one after it and goes.
class RunState : public Manager<RunState> {
 public:
  static inline Lasting<const ComponentClass*> nextState{nullptr};  // set before Done() or GoNext()
  static inline Lasting<const ComponentClass*> previous{nullptr};
  static inline Lasting<Event<Ref<RunState>>> RunStateChangeEvent;  // with the new one

  static void Done() { Instance().isInstanceDone_ = true; }  // goes on in the next frame
  static bool isDone() { return Instance().isInstanceDone_; }
  void GoNext();  // goes on now, once
  void GoPrevious();

  bool Error = false;  // it cannot go on, and stays

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  bool isInstanceDone_ = false;
  bool handedOver_ = false;
};
