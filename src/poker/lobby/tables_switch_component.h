#pragma once

#include "engine/component.h"

/// The ways between the open tables. It is empty as long as there are none.
class TablesSwitchComponent : public Component {
 public:
  void Init(int /*tableLimit*/) {}
  void Reset() {}
};
