#include "profile/badge_controller.h"

#include <algorithm>

#include "engine/scene/class_table.h"
#include "net/user_game_info.h"

template class ClassTable<BadgeController>;

void BadgeController::addBadgeToConfig(const Json& data) {
  BadgeType& type = badgeListConfig_.emplace_back();
  type.badgeKey = data.Get("badgeKey", "");
  type.badgeName = data.Get("badgeName", "");
  type.languageKeyBadgeTypeName = data.Get("languageKeyBadgeTypeName", "");
  type.badgePriority = data.Get<int>("badgePriority");
  for (const Json& level : data["badgeLevels"].items())
    type.badgeLevels.push_back({level.Get<int>("badgeLevel"), level.Get("badgeImageId", -1),
                                level.Get<int>("badgeTournamentWins")});
}

/// Returns the first match, because another login adds all types again.
const BadgeController::BadgeType* BadgeController::Find(const std::string& type) const {
  const auto found = std::ranges::find(badgeListConfig_, type, &BadgeType::badgeKey);
  return found == badgeListConfig_.end() ? nullptr : &*found;
}
std::string BadgeController::GetBadgeNameByType(const std::string& type) const {
  const BadgeType* found = Find(type);
  return found ? found->badgeName : "";
}
std::string BadgeController::GetBadgeLanguageKeyByType(const std::string& type) const {
  const BadgeType* found = Find(type);
  return found ? found->languageKeyBadgeTypeName : "";
}
int BadgeController::getLevelsCountByType(const std::string& type) const {
  const BadgeType* found = Find(type);
  return found ? int(found->badgeLevels.size()) : 0;
}
std::optional<BadgeLevel> BadgeController::getLevelConfigPerType(const std::string& type,
                                                                 int level) const {
  for (const BadgeType& one : badgeListConfig_) {
    if (one.badgeKey != type) continue;
    const auto found = std::ranges::find(one.badgeLevels, level, &BadgeLevel::badgeLevel);
    if (found != one.badgeLevels.end()) return *found;
  }
  return {};
}
int BadgeController::getImageIdForBadgeByTypeAndLevel(const std::string& type, int level) const {
  return getLevelConfigPerType(type, level).value_or(BadgeLevel()).badgeImageId;
}
int BadgeController::getWinsNeededPerTypeAndLevel(const std::string& type, int level) const {
  return getLevelConfigPerType(type, level).value_or(BadgeLevel()).badgeTournamentWins;
}

int BadgeController::getCurrentBadgeLevelPerType(const std::string& type) const {
  return UserGameInfo::Instance().badges.Get<int>(type);
}
int BadgeController::getCurrentBadgeProgression(const std::string& type) const {
  return UserGameInfo::Instance().badges.Get<int>(type + "_LEVEL");
}
std::optional<BadgeLevel> BadgeController::incrementBadgeLevelProgression(const std::string& type) {
  Json& record = UserGameInfo::Instance().badges;
  if (!record.IsObject()) record = Json::Object();
  const int level = getCurrentBadgeLevelPerType(type), wins = getCurrentBadgeProgression(type) + 1;
  const bool isWon = wins >= getWinsNeededPerTypeAndLevel(type, level);
  record.Add(type + "_LEVEL", isWon ? 0 : wins);
  if (!isWon) return {};
  record.Add(type, level + 1);
  return getLevelConfigPerType(type, level);
}

std::optional<BadgeLevel> BadgeController::getHighestBadgeTypeAndLevel(
    const Json& badgeData) const {
  const Json& record = badgeData ? badgeData : UserGameInfo::Instance().badges;
  const BadgeType* best = nullptr;
  for (const BadgeType& type : badgeListConfig_)
    if (record.Get<int>(type.badgeKey) >= 1 && (!best || type.badgePriority > best->badgePriority))
      best = &type;
  if (!best) return {};
  return getLevelConfigPerType(best->badgeKey, record.Get<int>(best->badgeKey) - 1);
}
