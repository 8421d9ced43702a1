#pragma once

#include "engine/json.h"
#include "engine/manager.h"

/// The badges of Sit&Go tables, which are not shown yet.
class BadgeController : public Manager<BadgeController> {
 public:
  void addBadgeToConfig(const Json& /*data*/) {}
};
