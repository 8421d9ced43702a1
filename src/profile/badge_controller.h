#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// One level of a type of badge.
struct BadgeLevel {
  int badgeLevel = 0;           // counted from 0
  int badgeImageId = -1;        // in ex_assets/Badges/
  int badgeTournamentWins = 0;  // needed after the previous level
};

/// The badges for winning at Sit&Go tables. Each type has several levels. Types are identified by
/// the key in a saloon's template, such as "HORSE_SHOE".
class BadgeController : public Manager<BadgeController> {
 public:
  void addBadgeToConfig(const Json& data);

  // The configuration of a type. Without such a type or level they return "", 0, -1 or none.
  std::string GetBadgeNameByType(const std::string& type) const;
  std::string GetBadgeLanguageKeyByType(const std::string& type) const;
  int getLevelsCountByType(const std::string& type) const;
  int getImageIdForBadgeByTypeAndLevel(const std::string& type, int level) const;
  int getWinsNeededPerTypeAndLevel(const std::string& type, int level) const;
  std::optional<BadgeLevel> getLevelConfigPerType(const std::string& type, int level) const;

  // The player's progress.
  int getCurrentBadgeLevelPerType(const std::string& type) const;  // the number of levels reached
  int getCurrentBadgeProgression(const std::string& type) const;   // wins towards the next level
  /// Counts a win and returns the level that it completes, if any. The backend counts as well, so
  /// this has to last only until the next login.
  std::optional<BadgeLevel> incrementBadgeLevelProgression(const std::string& type);

  /// Returns the best badge in a player's record. Without a record it is the local player's.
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
