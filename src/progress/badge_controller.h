#pragma once

#include <optional>
#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// One step of a kind of badge.
struct BadgeLevel {
  int badgeLevel = 0;
  int badgeImageId = -1;  // in ex_assets/Badges/
};

/// The badges of Sit&Go tables, which nobody can win yet.
class BadgeController : public Manager<BadgeController> {
 public:
  void addBadgeToConfig(const Json& /*data*/) {}
  int getCurrentBadgeLevelPerType(const std::string& /*type*/) const { return 0; }
  int getImageIdForBadgeByTypeAndLevel(const std::string& /*type*/, int /*level*/) const {
    return -1;  // none
  }
  /// The best one of a player's record.
  std::optional<BadgeLevel> getHighestBadgeTypeAndLevel(const Json& /*badgeData*/) const {
    return {};
  }
};
