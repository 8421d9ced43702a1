#pragma once

#include <glm/vec2.hpp>

#include "engine/component.h"

class BoxCollider;
class TouchArea;

/// Moves the strip of area maps with the pointer and lets it come to rest on a page. A press that
/// hardly moves it is a tap on the building below.
class DragSnapScript : public Component {
 public:
  bool Snap = true;

  void SetDragCollider(Object& target, float xSize, int counter, int selectedAreaId);
  void MoveTo(int posNr);
  int getPosNr() const;  // the page on which a release would let it rest

 private:
  void OnCreate() override;
  void OnDisable() override { mDragging = false; }
  void OnFrame() override;
  void OnLateFrame() override;
  void Press();
  void Release();
  float DraggedBy() const;  // since the press; to the left is below 0

  static constexpr float mSensitivity = 100;  // from here on it is a swipe
  static constexpr float mExtraWidth = 200;   // beyond the first and the last page

  Ref<TouchArea> mCollider;
  Ref<Object> mDragTarget;  // none until the pages are known
  float mXSize = 0;
  int pages_ = 0;
  float startX_ = 0;       // of the strip, at the press
  float pointerX_ = 0;     // in the world, in the last frame
  Ref<BoxCollider> mHit;   // what lay below the pointer at the press
  bool mDragging = false;
};
