#pragma once

#include "start/run_state.h"

/// The last state: from here on the map decides what the player sees.
class RS_NavMap : public RunState {
 private:
  void OnStart() override;
};
