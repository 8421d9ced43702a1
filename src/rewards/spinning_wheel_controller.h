#pragma once

#include "engine/scene/manager.h"

/// The bonus wheel, which does not turn yet.
class SpinningWheelController : public Manager<SpinningWheelController> {
 public:
  void Init() {}
};
