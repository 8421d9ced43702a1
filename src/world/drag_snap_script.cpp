#include "world/drag_snap_script.h"

#include <algorithm>
#include <cmath>

#include "engine/input/input.h"
#include "engine/input/touch.h"
#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "world/area_map_location_component.h"
#include "world/player_navigation_controller.h"

template class ClassTable<DragSnapScript, Field<&DragSnapScript::Snap>>;

void DragSnapScript::SetDragCollider(Object& target, float xSize, int counter) {
  if (mDragTarget) return;
  mDragTarget = target;
  mXSize = xSize;
  mAreaCount = counter;
  auto& area = object().Require<TouchArea>();
  area.size = {float(counter) * xSize, 1080};
  area.centre = {float(counter - 1) * xSize / 2, 0};
}

float DragSnapScript::Dragged() const { return mDragTarget->pose.position.x - mStartPos; }

void DragSnapScript::OnCreate() {
  auto& area = object().Require<TouchArea>();
  area.OnPress.Add(this, &DragSnapScript::OnPress);
  area.OnDrag.Add(this, &DragSnapScript::OnDrag);
}
/// It is let go, too, when the strip is left while it is held; then it has nowhere to go.
void DragSnapScript::OnPress(bool held) {
  if (!mDragTarget) return;
  if (held) Press();
  else if (mDragging && Active()) Release();
  else mDragging = false;
}
void DragSnapScript::OnDrag(glm::vec2 by) {
  if (mDragging) mDragTarget->pose.position.x += by.x;
}
void DragSnapScript::Press() {
  mHit = Raycast(CameraOf(object().layer)->RayThrough(Input::Instance().position()));
  StopTween(*mDragTarget, "snap");
  mDragging = true;
  mStartPos = mDragTarget->pose.position.x;
}
void DragSnapScript::Release() {
  const bool tap = std::abs(Dragged()) < mSensitivity;
  if (Snap) MoveTo(getPosNr());
  mDragging = false;
  const Object* building = tap && mHit ? mHit->object().parent() : nullptr;
  if (!building) return;
  if (auto* component = building->Get<AreaMapLocationComponent>()) component->AreaPressed();
}
void DragSnapScript::OnLateFrame() {
  if (!mDragTarget) return;
  const float last = -float(mAreaCount - 1) * mXSize;
  float& x = mDragTarget->pose.position.x;
  x = std::clamp(x, last - mExtraWidth, mExtraWidth);
}

int DragSnapScript::getPosNr() const {
  const float page = -mDragTarget->pose.position.x / mXSize;
  float next = std::nearbyint(page);
  if (Dragged() <= -mSensitivity) next = std::floor(page) + 1;
  else if (Dragged() >= mSensitivity) next = std::ceil(page) - 1;
  return std::clamp(int(next), 0, std::max(mAreaCount - 1, 0));
}
void DragSnapScript::PlaceAt(int posNr) {
  StopTween(*mDragTarget, "snap");
  mDragTarget->pose.position = {-float(posNr) * mXSize, 0, 0};
}
void DragSnapScript::MoveTo(int posNr) {
  if (!mDragTarget) return;
  mDragging = false;
  const int page = std::clamp(posNr, 0, std::max(mAreaCount - 1, 0));
  const glm::vec2 place(-float(page) * mXSize, mDragTarget->pose.position.y);
  TweenPosition(*mDragTarget, place, 0.25).Ease(Easing::Linear).Name("snap");
  PlayerNavigationController::Instance().SetFocusOnArea(page, "DragAndSnap");
}
