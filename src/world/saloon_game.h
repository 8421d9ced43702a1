#pragma once

#include <string>
#include <vector>

#include "core/brought.h"
#include "engine/base/shared.h"
#include "engine/data/json.h"
#include "world/region.h"
#include "world/table_start.h"

/// A table at which the player sits, and where others can join him.
struct OpenTable {
  std::string gameId;  // "" until there is a seat
  Ref<Location> saloon;
  std::vector<int64_t> users;  // who sits there
};

/// A game with saloons of its own, which the world map finds by what it brings along:
///
///   const SaloonGame game{{Location::LocationType::BLACKJACK_SALOON}, Start, Resume, Leave};
///
/// Without it there are no such saloons, or those of poker stay shut. When no table can be opened
/// and when the last one is closed, it calls PlayerNavigationController::ReturnFromTables().
struct SaloonGame : Brought<SaloonGame> {
  using Type = Location::LocationType;
  using RulesReader = Shared<SaloonRules> (*)(const Json& record);  // a saloon's "template"

  SaloonGame(std::vector<Type> types, void (*start)(TableStart),
             void (*resume)(const std::vector<Json>& rooms), void (*leave)(),
             std::vector<OpenTable> (*tables)() = nullptr, RulesReader readRules = nullptr)
      : types(std::move(types)),
        start(start),
        resume(resume),
        leave(leave),
        tables(tables),
        readRules(readRules) {}

  static const SaloonGame* Of(Type type);

  const std::vector<Type> types;
  void (*const start)(TableStart);                       // opens a table
  void (*const resume)(const std::vector<Json>& rooms);  // back to those that the login tells
  void (*const leave)();                                 // asks first where a stake would be lost
  std::vector<OpenTable> (*const tables)();  // the one in view first; none: nobody can join him
  const RulesReader readRules;               // none: those of poker
};

/// Where others can join the player now. The table in view comes first.
std::vector<OpenTable> OpenTables();
