#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The badges of Sit&Go tables, which nobody can win yet.
class BadgeController : public Manager<BadgeController> {
 public:
  void addBadgeToConfig(const Json& /*data*/) {}
  int getCurrentBadgeLevelPerType(const std::string& /*type*/) const { return 0; }
  int getImageIdForBadgeByTypeAndLevel(const std::string& /*type*/, int /*level*/) const {
    return -1;  // none
  }
};
