#pragma once

#include "engine/scene/manager.h"

/// The games service of Kindle devices, which no build reaches yet.
class AmazonGameCircle : public Manager<AmazonGameCircle> {
 public:
  void Init() {}
};
