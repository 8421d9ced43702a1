#pragma once

#include "engine/scene/world.h"

/// A limit on how often a call is sent. Callers use old data until the cool-down ends.
///
///   if (coolDown_.Begin()) ...ask the backend
class CoolDown {
 public:
  explicit CoolDown(double seconds) : seconds_(seconds) {}

  /// Starts the cool-down and returns true, or returns false while the last one is running. It
  /// counts from the request, however that ends.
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
