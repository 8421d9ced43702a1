#pragma once

#include <vector>

#include "world/region.h"

/// The world: regions with their areas and saloons. Searches return matches in the order of the
/// world, or null if there is none.
class NavData final : public INotifyWhenUpdated {
 public:
  NavData() = default;
  explicit NavData(const Json& data);  // data: the object that contains "regionList"

  std::vector<Ref<Region>> regions() const { return RefsTo(regions_); }
  /// Returns the areas of all regions, region by region.
  std::vector<Ref<Area>> areas() const;
  /// Returns the saloons of all areas, without those that belong directly to a region.
  std::vector<Ref<AreaLocation>> areaLocations(const LocationFilter& test = AnyLocation) const;
  /// Returns every saloon, region by region: first the region's own, then those of its areas.
  std::vector<Ref<Location>> locations(const LocationFilter& test = AnyLocation) const;

  void Add(const Shared<Region>& region);  // and sorts the regions by index
  void Remove(const Region& region);

  /// Checks again which saloons of the areas the player may enter.
  void UpdateAllAccessData();

  // Poker saloons in areas: those that open exactly at this level, and those that open up to it.
  std::vector<Ref<AreaLocation>> GetLocationsUnlockedAtLevel(int level) const;
  std::vector<Ref<AreaLocation>> GetAllLocationsUnlockedAtLevel(int level) const;

  Ref<Area> GetAreaByUID(const std::string& uid) const;
  Ref<Area> GetAreaByLocationId(int64_t id) const;  // id: a saloon id
  Ref<Area> GetAreaByLocationuUid(const std::string& uid) const;

  void Report() const;  // logs the whole tree

 private:
  bool Parse(const Json& data);

  std::vector<Shared<Region>> regions_;
};
