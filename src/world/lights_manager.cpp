#include "world/lights_manager.h"

#include "engine/scene/class_table.h"
#include "world/light_beams.h"
#include "world/light_group.h"

template class ClassTable<LightsManager>;

void LightsManager::OnCreate() {
  lightGroups_ = object().GetAllBelow<LightGroup>();
  for (const auto& group : lightGroups_) group->Init();
  lightBeams_ = object().GetAllBelow<LightBeams>();
  for (const auto& beams : lightBeams_) beams->Init();
}
void LightsManager::PlayLights(const std::string& groupId) {
  for (const auto& group : lightGroups_)
    if (group->UID.empty() || group->UID == groupId) group->Play();
}
void LightsManager::PlayBeams() {
  for (const auto& beams : lightBeams_) beams->Play();
}
