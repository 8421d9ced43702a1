#pragma once

#include "world/mini_character_manager.h"

class FlipBook;
class SpriteRenderer;

/// A pedestrian on an area's map.
class MiniCharacterComponent : public Component {
 public:
  /// Starts a walk: at a random node of its path if `prewarm` is set, otherwise at the door.
  void Initialise(MiniCharacterModel newModel, MiniCharacterManager& manager, bool prewarm);

 private:
  void OnFixedStep() override;
  void OnLateFrame() override;
  void SetGraphics();
  void SetAnimation(glm::vec2 way);  // way: the position relative to the next node
  void WalkPath(glm::vec2 place, glm::vec2 goal);

  Ref<Object> male, female;  // the two drawings, each with a child "Hat"

  MiniCharacterModel model_;
  Ref<MiniCharacterManager> characterManager_;  // null before the first walk
  size_t currentIndex_ = 0;                     // index of the next node
  Ref<SpriteRenderer> currentRenderer_, hat_;
  Ref<FlipBook> animator_;
};
