#pragma once

#include <string>

#include "net/user_game_info.h"

class Camera;

/// Brings what the player receives to the counters of the top bar. Nothing flies yet: everything is
/// there at once.
class GoldChipsXpEffect : public Component {
 public:
  // So much has arrived.
  Event<int64_t> OnGoldEffectComplete, OnChipsEffectComplete, OnXpEffectComplete,
      OnItemEffectComplete;

  void Init(glm::vec3 /*gold*/, glm::vec3 /*chips*/, glm::vec3 /*xp*/, glm::vec3 /*items*/) {}
  void PreInitEffectIcons() {}
  void ShowEffect(const GoldChipsXp& reward, Camera& camera);
  void ShowEffect(const std::string& /*spriteName*/, glm::vec3 /*viewportPos*/,
                  glm::vec3 /*targetPos*/, Camera& /*camera*/, bool /*splashEffect*/) {}
};
