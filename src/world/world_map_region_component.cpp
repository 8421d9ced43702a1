#include "world/world_map_region_component.h"

#include "engine/scene/class_table.h"
#include "world/bind_by_uid.h"

template class ClassTable<WorldMapRegionComponent, Field<&WorldMapRegionComponent::uid>>;

void WorldMapRegionComponent::SetRegion(const Ref<Region>& region) {
  BindByUid(*this, uid, region_, region, region->name());
}
