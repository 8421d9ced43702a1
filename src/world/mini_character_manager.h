#pragma once

#include <glm/vec2.hpp>
#include <map>
#include <string>
#include <vector>

#include "engine/component.h"
#include "engine/template.h"
#include "world/area_animation_controller.h"

/// A way from a door along named nodes to where it ends, itself a node.
struct Route {
  std::string name;
  std::vector<std::string> nodeList;
  Ref<Object> endDestination;
};

/// A door from which walkers start.
class WayPointLocation : public Component {
 public:
  std::vector<Route> routes;
};

/// One walk of one walker.
struct MiniCharacterModel {
  AreaAnimationController::Gender gender;
  float speed;
  std::vector<std::string> hatSprites;  // by direction
  Color mat;                            // of the clothes
  glm::vec2 start;                      // in the world
  std::vector<Ref<Object>> path;
};

/// Keeps a few people walking between the doors of an area.
class MiniCharacterManager : public Component {
 public:
  /// Takes a walker who arrived off the street; another walk begins two seconds later.
  void RecycleCharacter(Object& character);
  glm::vec2 SizeOf(AreaAnimationController::Gender gender) const;

 private:
  void OnEnable() override;
  void OnStart() override;
  void LoadNodes();
  void SpawnCharacter(Object& character, bool prewarm);
  MiniCharacterModel CreateMiniCharacterModel();
  Ref<Object> GetWaypointTransform(const std::string& name) const;
  Routine SpawnDelay();

  std::vector<Ref<WayPointLocation>> locations;
  TemplateRef miniCharacter;
  Ref<Object> characterParent;
  int characterAmount = 0;
  glm::vec2 maleSize{1, 1}, femaleSize{1, 1};
  std::vector<int> characterSpeed;

  std::map<std::string, Ref<Object>> nodes;
  std::vector<Ref<Object>> characterHolder;  // off the street, the longest first
};
