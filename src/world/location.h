#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "analytics/saloon_facts.h"
#include "engine/base/shared.h"
#include "engine/data/json.h"
#include "world/location_state.h"
#include "world/notify_when_updated.h"
#include "world/poker_template.h"
#include "world/saloon_rules.h"

class Area;
class Region;

/// One saloon of the world, or the store, with the rules of its tables and whether the player may
/// enter. The world owns it; everybody else keeps a Ref.
class Location : public INotifyWhenUpdated {
 public:
  enum class LocationType {
    UNKNOWN,
    STORE,
    CASHGAME_SALOON,
    BIG_WIN_SALOON,
    BLACKJACK_SALOON,
    HEADS_UP_SALOON,
    ROYAL_POKER_SALOON,
    PUSH_OR_FOLD_SALOON,
    SIT_N_GO_TOURNAMENT_SALOON,
    SPIN_AND_PLAY_SALOON,
    THREE_STRIKE_CHALLENGE_SALOON,
  };
  enum class ACCESS_FLAG {
    NO_ACCESS,  // the level is too low, and it was not bought
    FULL_ACCESS,
    ADVANCE_ACCESS,  // open too
    NO_ACCES_MAINTENANCE,
    NO_ACCES_COMINGSOON,
  };

  const std::string& uid() const { return uid_; }  // "r0a1l0"; "" when the server sent none
  int64_t saloonId() const { return saloonId_; }
  int index() const { return index_; }
  LocationType type() const { return type_; }
  const std::string& name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  const std::string& languageKeyName() const { return languageKeyName_; }
  void SetLanguageKeyName(std::string key) { languageKeyName_ = std::move(key); }

  // Access. A change is told to the listeners, as "access".
  ACCESS_FLAG accessFlag() const { return accessFlag_; }
  void SetAccessFlag(ACCESS_FLAG flag);
  bool accessible() const {
    return accessFlag_ == ACCESS_FLAG::FULL_ACCESS || accessFlag_ == ACCESS_FLAG::ADVANCE_ACCESS;
  }
  bool closedByServer() const { return accessFlag_ > ACCESS_FLAG::ADVANCE_ACCESS; }
  /// Applies the server's states, the player's level and purchases; says whether the flag changed.
  bool checkLocationAccess();
  std::optional<LocationState> locationState;  // as the last check found it

  // The rules of its tables: 0 or "" without a template.
  Shared<SaloonRules> rules;
  Shared<PokerTemplate> pokerTemplate;  // the same, where poker is played
  int reqLevel() const;
  int unlockPrice() const;  // in gold
  std::string description() const;
  std::string typeKey() const;  // of the language table: what is played there
  int64_t minBuyin() const { return pokerTemplate ? pokerTemplate->minBuyInValue : 0; }
  int64_t maxBuyin() const { return pokerTemplate ? pokerTemplate->maxBuyInValue : 0; }
  int64_t fee() const { return pokerTemplate ? pokerTemplate->feeCostValue : 0; }
  int64_t spinPlayMinBuyin() const;
  int64_t spinPlayMaxBuyin() const;
  int64_t minBet() const { return rules ? rules->minBet : 0; }
  int64_t maxBet() const { return rules ? rules->maxBet : 0; }
  /// Level 0 are the opening blinds. None when the schedule lacks it.
  std::optional<Blind> getBlindByTypeAndLevel(int type, int level) const;
  int64_t getPrize(int place) const;  // the winner's is 0

  SaloonFacts facts() const;  // for analytics

  const Json data;  // the record it was made from

  /// Whether the record's type is one of these, or missing. Another one is an error line.
  static bool IsKnownType(const Json& record);

 protected:
  explicit Location(const Json& record);
  ~Location() = default;

 private:
  bool Parse(const Json& record);

  LocationType type_ = LocationType::UNKNOWN;
  std::string name_ = "Not set";
  std::string languageKeyName_ = "Not set";
  ACCESS_FLAG accessFlag_ = ACCESS_FLAG::NO_ACCESS;
  int index_ = 0;
  std::string uid_;
  int64_t saloonId_ = 0;
};

/// Which saloons a search wants.
using LocationTest = std::function<bool(const Location&)>;
inline bool AnyLocation(const Location&) { return true; }
inline LocationTest LocationById(int64_t saloonId) {
  return [=](const Location& one) { return one.saloonId() == saloonId; };
}
inline LocationTest LocationByUid(std::string uid) {  // no saloon answers to ""
  return [=](const Location& one) { return !uid.empty() && one.uid() == uid; };
}

/// A saloon on an area's map.
class AreaLocation final : public Location {
 public:
  AreaLocation(const Json& record, Area& area) : Location(record), area(area) {}

  const Ref<Area> area;
};

/// A saloon that stands on the world map itself.
class RegionLocation final : public Location {
 public:
  RegionLocation(const Json& record, Region& region) : Location(record), region(region) {}

  const Ref<Region> region;
};

/// The saloons of a list, without those of a type that this client doesn't know.
template <class T>
std::vector<Shared<T>> MakeLocations(const Json& records, auto& owner) {
  std::vector<Shared<T>> locations;
  for (const Json& record : records.items())
    if (Location::IsKnownType(record)) locations.push_back(MakeShared<T>(record, owner));
  return locations;
}
