#include "world/nav_data.h"

namespace {
template <class T>
void Append(std::vector<Ref<T>>& to, const auto& more) {
  to.insert(to.end(), more.begin(), more.end());
}
}  // namespace

NavData::NavData(const Json& data) {
  if (!Parse(data)) LogError("Parsing failed.");
}
bool NavData::Parse(const Json& data) {
  if (!data.Has("regionList")) {
    Log(LogLevel::Warning, "No region data defined in world data.");
    return false;
  }
  for (const Json& region : data["regionList"].items())
    regions_.push_back(MakeShared<Region>(region, *this));
  return true;
}

std::vector<Ref<Area>> NavData::areas() const {
  std::vector<Ref<Area>> all;
  for (const auto& region : regions_) Append(all, region->areas());
  return all;
}
std::vector<Ref<AreaLocation>> NavData::areaLocations() const {
  std::vector<Ref<AreaLocation>> all;
  for (const auto& area : areas()) Append(all, area->locations());
  return all;
}
std::vector<Ref<Location>> NavData::locations() const {
  std::vector<Ref<Location>> all;
  for (const auto& region : regions_) {
    Append(all, region->locations());
    for (const auto& area : region->areas()) Append(all, area->locations());
  }
  return all;
}

void NavData::Add(const Shared<Region>& region) { AddSorted(regions_, region); }
void NavData::Remove(const Region& region) { RemoveFrom(regions_, region); }

void NavData::UpdateAllAccessData() {
  for (const auto& location : areaLocations()) location->checkLocationAccess();
}

std::vector<Ref<Location>> NavData::GetAllLocationsUnlockedAtLevel(int level) const {
  std::vector<Ref<Location>> found;
  for (const auto& location : areaLocations())
    if (location->pokerTemplate && location->pokerTemplate->level <= level)
      found.push_back(location);
  return found;
}
std::vector<Ref<Location>> NavData::GetLocationsUnlockedAtLevel(int level) const {
  std::vector<Ref<Location>> found = GetAllLocationsUnlockedAtLevel(level);
  std::erase_if(found, [=](const auto& one) { return one->pokerTemplate->level != level; });
  return found;
}

Ref<Area> NavData::GetAreaByUID(const std::string& uid) const { return FindByUid(areas(), uid); }
Ref<Area> NavData::GetAreaByLocationId(int64_t id) const {
  for (const auto& location : areaLocations())
    if (location->saloonId() == id) return location->area;
  return {};
}
Ref<Area> NavData::GetAreaByLocationuUid(const std::string& uid) const {
  const auto location = FindByUid(areaLocations(), uid);
  return location ? location->area : Ref<Area>();
}

void NavData::Report() const {
  const auto tell = [](const std::string& kind, const auto& one, const std::string& name) {
    Log(LogLevel::Info, kind + ": " + one->uid() + " - " + name);
  };
  for (const auto& region : regions_) {
    tell("Region", region, region->name());
    for (const auto& location : region->locations())
      tell("Region Location", location, location->name());
    for (const auto& area : region->areas()) {
      tell("Area", area, area->name);
      for (const auto& location : area->locations())
        tell("Area Location", location, location->name());
    }
  }
}
