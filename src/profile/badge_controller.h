#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// One step of a kind of badge.
struct BadgeLevel {
  int badgeLevel = 0;           // counted from 0
  int badgeImageId = -1;        // in ex_assets/Badges/
  int badgeTournamentWins = 0;  // that it takes after the step before
};

/// The badges that Sit&Go tables give: a ladder of levels for each kind, climbed by winning there.
/// Kinds are told by the key that a saloon's template names, as "HORSE_SHOE".
class BadgeController : public Manager<BadgeController> {
 public:
  void addBadgeToConfig(const Json& data);

  // What a ladder is like: "", 0, -1 or none where there is none.
  std::string GetBadgeNameByType(const std::string& type) const;
  std::string GetBadgeLanguageKeyByType(const std::string& type) const;
  int getLevelsCountByType(const std::string& type) const;
  int getImageIdForBadgeByTypeAndLevel(const std::string& type, int level) const;
  int getWinsNeededPerTypeAndLevel(const std::string& type, int level) const;
  std::optional<BadgeLevel> getLevelConfigPerType(const std::string& type, int level) const;

  // How far the player is.
  int getCurrentBadgeLevelPerType(const std::string& type) const;  // levels that he has
  int getCurrentBadgeProgression(const std::string& type) const;   // wins towards the next one
  /// Counts a win. The backend does the same; here it holds until the next login.
  std::optional<BadgeLevel> incrementBadgeLevelProgression(const std::string& type);

  /// The best one of a player's record, or without one of the local player's.
  std::optional<BadgeLevel> getHighestBadgeTypeAndLevel(const Json& badgeData) const;

 private:
  struct BadgeType {
    std::string badgeKey, badgeName, languageKeyBadgeTypeName;
    int badgePriority = 0;
    std::vector<BadgeLevel> badgeLevels;
  };
  const BadgeType* Find(const std::string& type) const;

  std::vector<BadgeType> badgeListConfig_;
};
