#pragma once

#include "world/mini_character_manager.h"

class FlipBook;
class SpriteRenderer;

/// Someone who walks through an area.
class MiniCharacterComponent : public Component {
 public:
  /// Prewarmed, the walk begins at any node of its path, otherwise at the door.
  void Initialise(MiniCharacterModel newModel, MiniCharacterManager& manager, bool prewarm);

 private:
  void OnFixedStep() override;
  void OnLateFrame() override;
  void SetGraphics();
  void SetAnimation(glm::vec2 way);  // as the next node sees it
  void WalkPath(glm::vec2 place, glm::vec2 goal);

  Ref<Object> male, female;  // the two drawings, each with a child "Hat"

  MiniCharacterModel model_;
  Ref<MiniCharacterManager> characterManager_;  // none before the first walk
  size_t currentIndex_ = 0;                     // of the node that comes next
  Ref<SpriteRenderer> currentRenderer_, hat_;
  Ref<FlipBook> animator_;
};
