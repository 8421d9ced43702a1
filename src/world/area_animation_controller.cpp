#include "world/area_animation_controller.h"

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
  if (areaAnimationData_) return;
  Object& data = Instantiate("map/AreaAnimationDatas", object());
  data.name = "AreaAnimationData";
  areaAnimationData_ = data.Require<AreaAnimationData>();
}
std::vector<std::string> AreaAnimationController::GetRandomHatSprites(Gender gender) const {
  const bool female = gender == Gender::Female;
  return Random::OneOf(female ? areaAnimationData_->femaleHatSprites
                              : areaAnimationData_->maleHatSprites)
      .hatSprites;
}
Color AreaAnimationController::GetRandomCharacterMaterial(Gender gender) const {
  const bool female = gender == Gender::Female;
  return Random::OneOf(female ? areaAnimationData_->femaleCharacterMaterials
                              : areaAnimationData_->maleCharacterMaterials);
}
