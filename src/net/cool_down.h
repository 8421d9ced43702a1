#pragma once

#include "engine/scene/world.h"

/// Keeps a call from being asked for too often: who asks again has to do with what is held.
///
///   if (coolDown_.Begin()) ...ask the backend
class CoolDown {
 public:
  explicit CoolDown(double seconds) : seconds_(seconds) {}

  /// False while the last one runs. It counts from the request, whatever becomes of that.
  bool Begin() {
    const double now = World::Current().unscaledTime();
    if (now < until_) return false;
    until_ = now + seconds_;
    return true;
  }

 private:
  double seconds_;
  double until_ = 0;
};
