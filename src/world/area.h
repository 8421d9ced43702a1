#pragma once

#include <string>
#include <vector>

#include "world/location.h"

/// An area of a region: a small town with its saloons.
class Area final : public INotifyWhenUpdated {
 public:
  Area(const Json& record, Region& region);
  Area(int index, int64_t areaId, std::string uniqueID, std::string name, Region& region);

  const Ref<Region> region;
  int index() const { return index_; }
  int64_t areaId() const { return areaId_; }
  const std::string& uid() const { return uid_; }

  std::string name;
  std::string languageKey;  // the name's key in the language table
  int level = 0;
  int orderId = 0;  // position in the strip of area maps, from 0

  /// Returns the saloons that pass the test, in the server's order.
  std::vector<Ref<AreaLocation>> locations(const LocationFilter& test = AnyLocation) const {
    return RefsTo(areaLocations_, test);
  }
  Ref<AreaLocation> GetLocation(const std::string& locationUID) const;

  // Computed over all saloons of the area.
  int minLevel() const;  // 1000: there is no saloon
  int maxLevel() const;
  int64_t minBuyIn() const;  // the lowest in poker; 0: no saloon has one
  int64_t maxBuyin() const;
  int64_t bigWinSaloonId() const;  // -1: none

  // Raised for the area's sign on the world map.
  Event<bool> OnOpenAreaLabel;      // whether the area is open
  Event<bool, bool> MarkAreaLabel;  // mark or unmark the area; start the animation after a delay

 private:
  int index_;
  int64_t areaId_;
  std::string uid_;
  std::vector<Shared<AreaLocation>> areaLocations_;
};
