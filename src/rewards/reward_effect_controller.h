#pragma once

#include <glm/vec3.hpp>

#include "engine/scene/manager.h"
#include "engine/scene/pool.h"

class Label;
class RewardEffectManager;
class Texture;

/// Points that fly from where they were earned to the button that counts them:
///
///   RewardEffectController::Instance().StartEffect(seat, *topBar.TeamButton, 12);
class RewardEffectController : public Manager<RewardEffectController> {
 public:
  void Init(Object& parent);
  /// From a point of the world; the target jumps at each arrival.
  void StartEffect(glm::vec3 from, Object& target, int64_t amount);

 private:
  Ref<RewardEffectManager> effects_;
};

/// One flying point: the emblem of the player's team.
class RewardEffectObject : public Component {
 public:
  void ShowTeam();  // as far as he has one

 private:
  Ref<Texture> IconTexture;
};

class RewardEffectManager : public Component {
 public:
  void StartEffect(glm::vec3 from, Object& target, int64_t amount);

 private:
  void Arrive(RewardEffectObject& icon);
  void ShowTotal(glm::vec3 at, int64_t amount);

  Pool<RewardEffectObject> teamIcon;
  Pool<Label> TotalLabel;
  Ref<Object> target_;  // of the latest effect, which all that arrives follows
};
