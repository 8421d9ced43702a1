#include "world/nav_data.h"

namespace {
template <class T>
void Append(std::vector<Ref<T>>& to, const auto& more) {
  to.insert(to.end(), more.begin(), more.end());
}
Ref<Area> AreaOf(const Ref<AreaLocation>& location) {
  return location ? location->area : Ref<Area>();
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
std::vector<Ref<AreaLocation>> NavData::areaLocations(const LocationFilter& test) const {
  std::vector<Ref<AreaLocation>> found;
  for (const auto& area : areas()) Append(found, area->locations(test));
  return found;
}
std::vector<Ref<Location>> NavData::locations(const LocationFilter& test) const {
  std::vector<Ref<Location>> found;
  for (const auto& region : regions_) {
    Append(found, region->locations(test));
    for (const auto& area : region->areas()) Append(found, area->locations(test));
  }
  return found;
}

void NavData::Add(const Shared<Region>& region) { AddSorted(regions_, region); }
void NavData::Remove(const Region& region) { RemoveFrom(regions_, region); }

void NavData::UpdateAllAccessData() {
  for (const auto& location : areaLocations()) location->checkLocationAccess();
}

std::vector<Ref<AreaLocation>> NavData::GetAllLocationsUnlockedAtLevel(int level) const {
  return areaLocations(
      [=](const Location& one) { return one.pokerTemplate && one.pokerTemplate->level <= level; });
}
std::vector<Ref<AreaLocation>> NavData::GetLocationsUnlockedAtLevel(int level) const {
  return areaLocations(
      [=](const Location& one) { return one.pokerTemplate && one.pokerTemplate->level == level; });
}

Ref<Area> NavData::GetAreaByUID(const std::string& uid) const { return FindByUid(areas(), uid); }
Ref<Area> NavData::GetAreaByLocationId(int64_t id) const {
  return AreaOf(FirstOf(areaLocations(LocationById(id))));
}
Ref<Area> NavData::GetAreaByLocationuUid(const std::string& uid) const {
  return AreaOf(FirstOf(areaLocations(LocationByUid(uid))));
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
