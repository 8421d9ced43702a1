#pragma once

#include "engine/component.h"

/// Turns its object as long as it is shown: the player waits.
class Spinner : public Component {
  void OnFrame() override;
};
