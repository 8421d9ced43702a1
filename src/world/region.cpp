#include "world/region.h"

#include "world/nav_data.h"

Region::Region(const Json& record, NavData& newWorld) : world(newWorld) {
  if (!Parse(record)) Log(LogLevel::Warning, "Parsing failed.");
}
Region::Region(int index, std::string uniqueID, std::string name, NavData& newWorld)
    : world(newWorld), index_(index), uid_(std::move(uniqueID)), name_(std::move(name)) {}

bool Region::Parse(const Json& record) {
  bool complete = true;
  const auto has = [&](const char* key, const std::string& what) {
    if (record.Has(key)) return true;
    Log(LogLevel::Warning, "No " + what + " defined in region data.");
    return complete = false;
  };
  if (has("index", "index")) record.TryGet("index", index_);
  if (has("uid", "unique ID")) record.TryGet("uid", uid_);
  if (has("name", "name")) record.TryGet("name", name_);
  if (has("areas", "areas"))
    for (const Json& entry : record["areas"].items())
      if (entry.Get("uid", "") != "r0a0")  // only used by older clients
        areas_.push_back(MakeShared<Area>(entry, *this));
  if (has("regionLocations", "region locations"))
    regionLocations_ = MakeLocations<RegionLocation>(record["regionLocations"], *this);
  return complete;
}

void Region::Add(const Shared<Area>& area) { AddSorted(areas_, area); }
void Region::Add(const Shared<RegionLocation>& location) { AddSorted(regionLocations_, location); }
void Region::Remove(const Area& area) {
  if (!RemoveFrom(areas_, area)) LogError("Area not found!");
}
void Region::Remove(const RegionLocation& location) {
  if (!RemoveFrom(regionLocations_, location)) LogError("Location not found!");
}
