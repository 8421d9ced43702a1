#include "world/lights_manager.h"

#include "engine/scene/class_table.h"
#include "world/light_beams.h"
#include "world/light_group.h"

template class ClassTable<LightsManager>;

void LightsManager::OnCreate() {
  mLightGroups = object().GetAllBelow<LightGroup>();
  for (const auto& group : mLightGroups) group->Init();
  mLightBeams = object().GetAllBelow<LightBeams>();
  for (const auto& beams : mLightBeams) beams->Init();
}
void LightsManager::PlayLights(const std::string& groupId) {
  for (const auto& group : mLightGroups)
    if (group->UID.empty() || group->UID == groupId) group->Play();
}
void LightsManager::PlayBeams() {
  for (const auto& beams : mLightBeams) beams->Play();
}
