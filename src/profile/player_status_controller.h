#pragma once

#include "engine/scene/manager.h"

/// The player's status tier, which is not worked out yet.
class PlayerStatusController : public Manager<PlayerStatusController> {
 public:
  void InitCurrentStatus() {}
  void CheckPlayerStatusChanged() {}
};
