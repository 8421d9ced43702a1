#pragma once

#include <vector>

#include "world/region.h"

/// The world: regions with their areas and saloons. Searches go through it in its order; what they
/// don't find is none.
class NavData final : public INotifyWhenUpdated {
 public:
  NavData() = default;
  explicit NavData(const Json& data);  // the element with the "regionList"

  std::vector<Ref<Region>> regions() const { return RefsTo(regions_); }
  /// Of all regions, one after the other.
  std::vector<Ref<Area>> areas() const;
  /// Of all areas, one after the other: the regions' own saloons are not among them.
  std::vector<Ref<AreaLocation>> areaLocations(const LocationTest& test = AnyLocation) const;
  /// Every saloon: region by region first its own, then those of its areas.
  std::vector<Ref<Location>> locations(const LocationTest& test = AnyLocation) const;

  void Add(const Shared<Region>& region);  // then sorts by index
  void Remove(const Region& region);

  /// Looks anew at who may enter the areas' saloons.
  void UpdateAllAccessData();

  // Poker saloons in areas.
  std::vector<Ref<AreaLocation>> GetLocationsUnlockedAtLevel(int level) const;     // exactly then
  std::vector<Ref<AreaLocation>> GetAllLocationsUnlockedAtLevel(int level) const;  // or before

  Ref<Area> GetAreaByUID(const std::string& uid) const;
  Ref<Area> GetAreaByLocationId(int64_t id) const;  // a saloon id
  Ref<Area> GetAreaByLocationuUid(const std::string& uid) const;

  void Report() const;  // the whole tree, into the log

 private:
  bool Parse(const Json& data);

  std::vector<Shared<Region>> regions_;
};
