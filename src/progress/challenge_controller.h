#pragma once

#include "engine/scene/manager.h"

class Location;

/// Three-strike challenges, which nobody can choose yet.
class ChallengeController : public Manager<ChallengeController> {
 public:
  Event<> OnChallengePlay, OnChallengeClosed;  // what the player has answered

  void OpenChallengeSelect(Ref<Location> /*location*/) {
    CallLater("close", 0, [this] { OnChallengeClosed(); });
  }
};
