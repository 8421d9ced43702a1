#include "world/area.h"

#include <algorithm>

#include "world/region.h"

Area::Area(const Json& record, Region& newRegion)
    : region(newRegion),
      name(record["name"].As<std::string>()),
      languageKey(record["languageKeyName"].As<std::string>()),
      level(record["level"].As<int>()),
      mIndex(record["index"].As<int>()),
      mAreaId(record["areaId"].As<int64_t>()),
      mUid(record["uid"].As<std::string>()) {
  mAreaLocations = MakeLocations<AreaLocation>(record["areaLocations"], *this);
}
Area::Area(int index, int64_t areaId, std::string uniqueID, std::string newName, Region& newRegion)
    : region(newRegion),
      name(std::move(newName)),
      mIndex(index),
      mAreaId(areaId),
      mUid(std::move(uniqueID)) {}

Ref<AreaLocation> Area::GetLocation(const std::string& locationUID) const {
  return FindByUid(locations(), locationUID);
}

int Area::minLevel() const {
  int least = 1000;
  for (const auto& location : mAreaLocations) least = std::min(least, location->reqLevel());
  return least;
}
int Area::maxLevel() const {
  int most = 0;
  for (const auto& location : mAreaLocations) most = std::max(most, location->reqLevel());
  return most;
}
int64_t Area::minBuyIn() const {
  int64_t least = 0;
  for (const auto& location : mAreaLocations)
    if (const int64_t one = location->minBuyin(); one != 0 && (least == 0 || one < least))
      least = one;
  return least;
}
int64_t Area::maxBuyin() const {
  int64_t most = 0;
  for (const auto& location : mAreaLocations)
    if (const int64_t one = location->maxBuyin(); one != 0 && (most == 0 || one > most)) most = one;
  return most;
}
int64_t Area::bigWinSaloonId() const {
  for (const auto& location : mAreaLocations)
    if (location->type() == Location::LocationType::BIG_WIN_SALOON) return location->saloonId();
  return -1;
}
