#pragma once

#include "engine/scene/manager.h"

/// What the player owns. It is not kept yet.
class InventoryController : public Manager<InventoryController> {
 public:
  void Initialize() {}
};
