#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The icons of the players' levels.
class LevelInfo : public Manager<LevelInfo> {
 public:
  void SetLevelList(Json levels) { levels_ = std::move(levels); }
  /// Returns -1 for an unknown level.
  int GetImageId(int level) const;

 private:
  Json levels_;  // as received with the game data
};
