#pragma once

#include <string>
#include <vector>

#include "world/area.h"

class NavData;

/// One part of the world map.
class Region final : public INotifyWhenUpdated {
 public:
  Region(const Json& record, NavData& world);
  Region(int index, std::string uniqueID, std::string name, NavData& world);

  const Ref<NavData> world;
  int index() const { return index_; }
  const std::string& uid() const { return uid_; }
  const std::string& name() const { return name_; }

  std::vector<Ref<Area>> areas() const { return RefsTo(areas_); }
  std::vector<Ref<RegionLocation>> locations(const LocationFilter& test = AnyLocation) const {
    return RefsTo(regionLocations_, test);
  }

  // Adding something new sorts the list by index; until then it is in the server's order.
  void Add(const Shared<Area>& area);
  void Remove(const Area& area);
  void Add(const Shared<RegionLocation>& location);
  void Remove(const RegionLocation& location);

 private:
  bool Parse(const Json& record);

  int index_ = 0;
  std::string uid_;
  std::string name_;
  std::vector<Shared<Area>> areas_;
  std::vector<Shared<RegionLocation>> regionLocations_;
};
