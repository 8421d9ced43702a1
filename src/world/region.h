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
  int index() const { return mIndex; }
  const std::string& uid() const { return mUid; }
  const std::string& name() const { return mName; }

  std::vector<Ref<Area>> areas() const { return RefsTo(mAreas); }
  std::vector<Ref<RegionLocation>> locations() const { return RefsTo(mRegionLocations); }

  // Adding one that is new also sorts the list by index; until then it is in the server's order.
  void Add(const Shared<Area>& area);
  void Remove(const Area& area);
  void Add(const Shared<RegionLocation>& location);
  void Remove(const RegionLocation& location);

 private:
  bool Parse(const Json& record);

  int mIndex = 0;
  std::string mUid;
  std::string mName;
  std::vector<Shared<Area>> mAreas;
  std::vector<Shared<RegionLocation>> mRegionLocations;
};
