#pragma once

#include <string>
#include <vector>

#include "core/registered.h"
#include "engine/base/shared.h"
#include "engine/data/json.h"
#include "world/region.h"
#include "world/table_start.h"

/// A table where the player sits and others can join.
struct OpenTable {
  std::string gameId;  // "" until the backend has named a table
  Ref<Location> saloon;
  std::vector<int64_t> users;  // ids of the players at the table
  bool hasSeat = false;        // for the player
};

/// A kind of game and the types of its saloons. Each game registers itself by defining an object:
///
///   const SaloonGame game{{Location::LocationType::BLACKJACK_SALOON}, Start, Resume, Leave};
///
/// Without a registered game, blackjack saloons don't exist and poker saloons can't be entered. The
/// game must call PlayerNavigationController::ReturnFromTables() when its last table has closed,
/// and when no table could be opened.
struct SaloonGame : Registered<SaloonGame> {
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
  void (*const resume)(const std::vector<Json>& rooms);  // reopens the tables reported by the login
  void (*const leave)();                                 // asks first if a stake would be lost
  std::vector<OpenTable> (*const tables)();  // the visible one first; null: others can't join
  const RulesReader readRules;               // null: PokerTemplate is used
};

/// Returns the tables where others can join the player now. The visible one comes first.
std::vector<OpenTable> OpenTables();
/// Returns those where the player has a seat and can invite others.
std::vector<OpenTable> TablesToInviteTo();
/// Returns whether a user sits at one of the tables.
bool IsAtAnyOf(const std::vector<OpenTable>& tables, int64_t userId);
