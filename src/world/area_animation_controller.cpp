#include "world/area_animation_controller.h"

#include "core/asset_cache_loader.h"
#include "engine/base/random.h"
#include "engine/scene/class_table.h"

using HatSheet = AreaAnimationData::HatSheet;
template class RecordTable<HatSheet, Field<&HatSheet::name>, Field<&HatSheet::hatSprites>>;
template class ClassTable<AreaAnimationData, Field<&AreaAnimationData::maleHatSprites>,
                          Field<&AreaAnimationData::femaleHatSprites>,
                          Field<&AreaAnimationData::maleCharacterMaterials>,
                          Field<&AreaAnimationData::femaleCharacterMaterials>>;
template class ClassTable<AreaAnimationController>;

void AreaAnimationController::Init() {
  if (areaAnimationData) return;
  Object& data = Instantiate(AssetCacheLoader::Instance().AreaAnimationDatas, object());
  data.name = "AreaAnimationData";
  areaAnimationData = data.Require<AreaAnimationData>();
}
std::vector<std::string> AreaAnimationController::GetRandomHatSprites(Gender gender) const {
  const bool female = gender == Gender::Female;
  return Random::OneOf(female ? areaAnimationData->femaleHatSprites
                              : areaAnimationData->maleHatSprites)
      .hatSprites;
}
Color AreaAnimationController::GetRandomCharacterMaterial(Gender gender) const {
  const bool female = gender == Gender::Female;
  return Random::OneOf(female ? areaAnimationData->femaleCharacterMaterials
                              : areaAnimationData->maleCharacterMaterials);
}
