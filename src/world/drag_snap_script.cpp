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
  if (dragTarget_) return;
  dragTarget_ = target;
  xSize_ = xSize;
  areaCount_ = counter;
  auto& area = object().Require<TouchArea>();
  area.size = {float(counter) * xSize, 1080};
  area.centre = {float(counter - 1) * xSize / 2, 0};
}

float DragSnapScript::Dragged() const { return dragTarget_->pose.position.x - startPos_; }

void DragSnapScript::OnCreate() {
  auto& area = object().Require<TouchArea>();
  area.OnPress.Add(this, &DragSnapScript::OnPress);
  area.OnDrag.Add(this, &DragSnapScript::OnDrag);
}
/// It is let go, too, when the strip is left while it is held; then it has nowhere to go.
void DragSnapScript::OnPress(bool held) {
  if (!dragTarget_) return;
  if (held) Press();
  else if (dragging_ && Active()) Release();
  else dragging_ = false;
}
void DragSnapScript::OnDrag(glm::vec2 by) {
  if (dragging_) dragTarget_->pose.position.x += by.x;
}
void DragSnapScript::Press() {
  hit_ = Raycast(CameraOf(object().layer)->RayThrough(Input::Instance().position()));
  StopTween(*dragTarget_, "snap");
  dragging_ = true;
  startPos_ = dragTarget_->pose.position.x;
}
void DragSnapScript::Release() {
  const bool tap = std::abs(Dragged()) < sensitivity;
  if (Snap) MoveTo(getPosNr());
  dragging_ = false;
  const Object* building = tap && hit_ ? hit_->object().parent() : nullptr;
  if (!building) return;
  if (const auto component = building->Get<AreaMapLocationComponent>()) component->AreaPressed();
}
void DragSnapScript::OnLateFrame() {
  if (!dragTarget_) return;
  const float last = -float(areaCount_ - 1) * xSize_;
  float& x = dragTarget_->pose.position.x;
  x = std::clamp(x, last - extraWidth, extraWidth);
}

int DragSnapScript::getPosNr() const {
  const float page = -dragTarget_->pose.position.x / xSize_;
  float next = std::nearbyint(page);
  if (Dragged() <= -sensitivity) next = std::floor(page) + 1;
  else if (Dragged() >= sensitivity) next = std::ceil(page) - 1;
  return std::clamp(int(next), 0, std::max(areaCount_ - 1, 0));
}
void DragSnapScript::PlaceAt(int posNr) {
  StopTween(*dragTarget_, "snap");
  dragTarget_->pose.position = {-float(posNr) * xSize_, 0, 0};
}
void DragSnapScript::MoveTo(int posNr) {
  if (!dragTarget_) return;
  dragging_ = false;
  const int page = std::clamp(posNr, 0, std::max(areaCount_ - 1, 0));
  const glm::vec2 place(-float(page) * xSize_, dragTarget_->pose.position.y);
  TweenPosition(*dragTarget_, place, 0.25).Ease(Easing::Linear).Name("snap");
  PlayerNavigationController::Instance().SetFocusOnArea(page, "DragAndSnap");
}
