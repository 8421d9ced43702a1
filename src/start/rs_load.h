#pragma once

#include "start/run_state.h"

/// The second state of the start-up: starts everything that needs a logged-in player, while the
/// loading bar fills.
class RS_Load : public RunState {
 private:
  void OnStart() override;
  void OnLoaded();

  bool isLoaded_ = false;
};
