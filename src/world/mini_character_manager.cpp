#include "world/mini_character_manager.h"

#include "engine/base/random.h"
#include "engine/scene/class_table.h"
#include "world/mini_character_component.h"

template class RecordTable<Route, Field<&Route::name>, Field<&Route::nodeList>,
                           Field<&Route::endDestination>>;
template class ClassTable<WayPointLocation, Field<&WayPointLocation::routes>>;
template class ClassTable<
    MiniCharacterManager, Field<&MiniCharacterManager::locations>,
    Field<&MiniCharacterManager::miniCharacter>, Field<&MiniCharacterManager::characterParent>,
    Field<&MiniCharacterManager::characterAmount>, Field<&MiniCharacterManager::maleSize>,
    Field<&MiniCharacterManager::femaleSize>, Field<&MiniCharacterManager::characterSpeed>>;

void MiniCharacterManager::OnStart() {
  AreaAnimationController::Instance().Init();
  LoadNodes();
  for (int i = 0; i < characterAmount; ++i)
    SpawnCharacter(Instantiate(miniCharacter, *characterParent), true);
}
void MiniCharacterManager::LoadNodes() {
  for (const auto& node : object().Find("WaypointHolder")->children()) nodes_[node->name] = *node;
}
/// Restarts the waiting pedestrians, because hiding the map has ended the routines that would have
/// done it.
void MiniCharacterManager::OnEnable() {
  while (!waitingCharacters_.empty()) SpawnNextWaiting();
}

void MiniCharacterManager::SpawnCharacter(Object& character, bool prewarm) {
  character.SetActive(true);
  character.Require<MiniCharacterComponent>().Initialise(CreateMiniCharacterModel(), *this,
                                                         prewarm);
}
MiniCharacterModel MiniCharacterManager::CreateMiniCharacterModel() const {
  using Gender = AreaAnimationController::Gender;
  const auto& looks = AreaAnimationController::Instance();
  const Ref<WayPointLocation>& door = Random::OneOf(locations);
  const Gender gender = Random::NextFloat(0, 1) < 0.5f ? Gender::Male : Gender::Female;
  return {gender,
          3 * float(Random::OneOf(characterSpeed)),
          looks.GetRandomHatSprites(gender),
          looks.GetRandomCharacterMaterial(gender),
          door->object(),
          PathOf(Random::OneOf(door->routes))};
}
std::vector<Ref<Object>> MiniCharacterManager::PathOf(const Route& route) const {
  std::vector<Ref<Object>> path;
  const auto add = [&](const std::string& name) {
    if (const auto node = nodes_.find(name); node != nodes_.end()) path.push_back(node->second);
    else LogError("MiniCharacterManager - Node missing" + name);
  };
  for (const std::string& name : route.nodeList) add(name);
  add(route.endDestination);
  return path;
}
glm::vec2 MiniCharacterManager::SizeOf(AreaAnimationController::Gender gender) const {
  return gender == AreaAnimationController::Gender::Female ? femaleSize : maleSize;
}

void MiniCharacterManager::RecycleCharacter(Object& character) {
  character.SetActive(false);
  waitingCharacters_.push_back(character);
  SpawnDelay();
}
Routine MiniCharacterManager::SpawnDelay() {
  co_await Seconds(2);
  if (!waitingCharacters_.empty()) SpawnNextWaiting();
}
void MiniCharacterManager::SpawnNextWaiting() {
  const Ref<Object> character = waitingCharacters_.front();
  waitingCharacters_.erase(waitingCharacters_.begin());
  SpawnCharacter(*character);
}
