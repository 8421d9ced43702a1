#include "world/region.h"

#include "world/nav_data.h"

Region::Region(const Json& record, NavData& newWorld) : world(newWorld) {
  if (!Parse(record)) Log(LogLevel::Warning, "Parsing failed.");
}
Region::Region(int index, std::string uniqueID, std::string name, NavData& newWorld)
    : world(newWorld), mIndex(index), mUid(std::move(uniqueID)), mName(std::move(name)) {}

bool Region::Parse(const Json& record) {
  bool complete = true;
  const auto has = [&](const char* key, const std::string& what) {
    if (record.Has(key)) return true;
    Log(LogLevel::Warning, "No " + what + " defined in region data.");
    return complete = false;
  };
  if (has("index", "index")) record.Take("index", mIndex);
  if (has("uid", "unique ID")) record.Take("uid", mUid);
  if (has("name", "name")) record.Take("name", mName);
  if (has("areas", "areas"))
    for (const Json& entry : record["areas"].items())
      if (entry.Get("uid", "") != "r0a0")  // an area of older clients
        mAreas.push_back(MakeShared<Area>(entry, *this));
  if (has("regionLocations", "region locations"))
    mRegionLocations = MakeLocations<RegionLocation>(record["regionLocations"], *this);
  return complete;
}

void Region::Add(const Shared<Area>& area) { AddSorted(mAreas, area); }
void Region::Add(const Shared<RegionLocation>& location) { AddSorted(mRegionLocations, location); }
void Region::Remove(const Area& area) {
  if (!RemoveFrom(mAreas, area)) LogError("Area not found!");
}
void Region::Remove(const RegionLocation& location) {
  if (!RemoveFrom(mRegionLocations, location)) LogError("Location not found!");
}
