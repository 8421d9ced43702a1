#pragma once

#include <string>
#include <vector>

#include "world/location.h"

/// A hamlet with its saloons.
class Area final : public INotifyWhenUpdated {
 public:
  Area(const Json& record, Region& region);
  Area(int index, int64_t areaId, std::string uniqueID, std::string name, Region& region);

  const Ref<Region> region;
  int index() const { return index_; }
  int64_t areaId() const { return areaId_; }
  const std::string& uid() const { return uid_; }

  std::string name;
  std::string languageKey;  // of the name
  int level = 0;
  int orderId = 0;  // its place in the strip of area maps

  /// In the server's order.
  std::vector<Ref<AreaLocation>> locations(const LocationTest& test = AnyLocation) const {
    return RefsTo(areaLocations_, test);
  }
  Ref<AreaLocation> GetLocation(const std::string& locationUID) const;

  // Over all its saloons.
  int minLevel() const;  // 1000 without any
  int maxLevel() const;
  int64_t minBuyIn() const;  // of poker; 0 when none has one
  int64_t maxBuyin() const;
  int64_t bigWinSaloonId() const;  // -1: none

  // Its sign on the world map listens.
  Event<bool> OnOpenAreaLabel;      // open or closed
  Event<bool, bool> MarkAreaLabel;  // on or off, and whether it takes its time

 private:
  int index_;
  int64_t areaId_;
  std::string uid_;
  std::vector<Shared<AreaLocation>> areaLocations_;
};
