#pragma once

#include "start/run_state.h"

/// The last state of the start-up: shows the world map.
class RS_NavMap : public RunState {
 private:
  void OnStart() override;
};
