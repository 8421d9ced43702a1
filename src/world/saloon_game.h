#pragma once

#include <string>

#include "core/brought.h"
#include "engine/base/shared.h"
#include "engine/data/json.h"
#include "world/region.h"

/// A game besides poker, with saloons of its own, which the world map finds by what it brings
/// along:
///
///   const SaloonGame game{Location::LocationType::BLACKJACK_SALOON, ReadRules, Start, Leave};
///
/// Without it there are no such saloons.
struct SaloonGame : Brought<SaloonGame> {
  using Type = Location::LocationType;
  using RulesReader = Shared<SaloonRules> (*)(const Json& record);  // a saloon's "template"
  /// Opens a table; with an id the one at which the player sits. When none can be opened or it is
  /// closed, PlayerNavigationController::ReturnFromTables() leads back.
  using Starter = void (*)(const std::string& gameId, const Location& saloon);

  SaloonGame(Type type, RulesReader readRules, Starter start, void (*leave)())
      : type(type), readRules(readRules), start(start), leave(leave) {}

  static const SaloonGame* Of(Type type);

  const Type type;
  const RulesReader readRules;
  const Starter start;
  void (*const leave)();  // asks first where a stake would be lost
};
