#pragma once

#include "engine/base/lasting.h"
#include "engine/scene/manager.h"

/// One step on the way from the start to the world map, and the machine that goes on to the next:
/// each state makes the one after it and goes.
class RunState : public Manager<RunState> {
 public:
  static inline Lasting<const ComponentClass*> nextState{nullptr};  // set before Done() or GoNext()
  static inline Lasting<const ComponentClass*> previous{nullptr};
  static inline Lasting<Event<Ref<RunState>>> RunStateChangeEvent;  // with the new one

  static void Done() { Instance().isInstanceDone_ = true; }  // goes on in the next frame
  static bool isDone() { return Instance().isInstanceDone_; }
  void GoNext();  // goes on now
  void GoPrevious();

  bool Error = false;  // it cannot go on, and stays

 protected:
  void OnStart() override;
  void OnFrame() override;

 private:
  bool isInstanceDone_ = false;
};
