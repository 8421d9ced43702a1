#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// Knows the icon of any level, also of other players'.
class LevelInfo : public Manager<LevelInfo> {
 public:
  void SetLevelList(Json levels) { levels_ = std::move(levels); }
  /// -1 for an unknown level.
  int GetImageId(int level) const;

 private:
  Json levels_;  // as the game data brought them
};
