#include "engine/input/drag_object.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/input/input.h"
#include "engine/input/touch.h"
#include "engine/scene/camera.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"

template class ClassTable<DragObject, Optional<&DragObject::target>, Field<&DragObject::mask>,
                          Field<&DragObject::momentum>>;

namespace {
constexpr float friction = 6;  // the speed decays by exp(-friction * seconds)
}  // namespace

/// With a listener for drags, a long movement isn't a tap. So this only listens while it can move.
void DragObject::ListenForDrags(bool listens) {
  if (std::exchange(listens_, listens) == listens) return;
  auto& area = object().GetOrAdd<TouchArea>();
  if (listens) {
    area.OnPress.Add(this, &DragObject::OnPress);
    area.OnDrag.Add(this, &DragObject::OnDrag);
  } else {
    area.OnPress.Remove(this, &DragObject::OnPress);
    area.OnDrag.Remove(this, &DragObject::OnDrag);
    dragging_ = false;
    speed_ = {0, 0};
  }
}
void DragObject::Glide(glm::vec2 pixels) { speed_ = pixels * friction; }
glm::vec2 DragObject::RemainingGlide() const { return speed_ / friction; }

void DragObject::OnPress(bool held) {
  dragging_ = held;
  if (held || !momentum) speed_ = {0, 0};
}
void DragObject::OnDrag(glm::vec2 by) {
  moved_ += by * mask;
  Move(by * mask);
}
void DragObject::OnFrame() {
  if (!momentum) return;
  const float seconds = float(World::Current().unscaledFrameTime());
  if (dragging_) {
    if (seconds > 0) speed_ += (std::exchange(moved_, {0, 0}) / seconds - speed_) * 0.5f;
  } else if (Input::Instance().pressed()) {
    speed_ = {0, 0};  // any press stops it, wherever it is
  } else if (speed_ != glm::vec2(0, 0)) {
    Move(speed_ * seconds);
    speed_ *= std::exp(-friction * seconds);
    if (glm::length(speed_) < 10) speed_ = {0, 0};
  }
}
void DragObject::Move(glm::vec2 pixels) {
  Object& moving = target ? *target : object();
  moving.SetWorldPosition(moving.WorldPosition() + glm::vec3(pixels / pixelsPerUnit, 0));
}
