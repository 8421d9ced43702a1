#include "world/area.h"

#include <algorithm>

#include "world/region.h"

Area::Area(const Json& record, Region& newRegion)
    : region(newRegion),
      name(record["name"].As<std::string>()),
      languageKey(record["languageKeyName"].As<std::string>()),
      level(record["level"].As<int>()),
      index_(record["index"].As<int>()),
      areaId_(record["areaId"].As<int64_t>()),
      uid_(record["uid"].As<std::string>()) {
  areaLocations_ = MakeLocations<AreaLocation>(record["areaLocations"], *this);
}
Area::Area(int index, int64_t areaId, std::string uniqueID, std::string newName, Region& newRegion)
    : region(newRegion),
      name(std::move(newName)),
      index_(index),
      areaId_(areaId),
      uid_(std::move(uniqueID)) {}

Ref<AreaLocation> Area::GetLocation(const std::string& locationUID) const {
  return FindByUid(locations(), locationUID);
}

int Area::minLevel() const {
  int least = 1000;
  for (const auto& location : areaLocations_) least = std::min(least, location->reqLevel());
  return least;
}
int Area::maxLevel() const {
  int most = 0;
  for (const auto& location : areaLocations_) most = std::max(most, location->reqLevel());
  return most;
}
int64_t Area::minBuyIn() const {
  int64_t least = 0;
  for (const auto& location : areaLocations_)
    if (const int64_t one = location->minBuyin(); one != 0 && (least == 0 || one < least))
      least = one;
  return least;
}
int64_t Area::maxBuyin() const {
  int64_t most = 0;
  for (const auto& location : areaLocations_)
    if (const int64_t one = location->maxBuyin(); one != 0 && (most == 0 || one > most)) most = one;
  return most;
}
int64_t Area::bigWinSaloonId() const {
  for (const auto& location : areaLocations_)
    if (location->type() == Location::LocationType::BIG_WIN_SALOON) return location->saloonId();
  return -1;
}
