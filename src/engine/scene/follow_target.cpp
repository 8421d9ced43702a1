#include "engine/scene/follow_target.h"

#include "engine/scene/camera.h"
#include "engine/scene/class_table.h"

template class ClassTable<FollowTarget>;

void FollowTarget::SetTarget(const Ref<Object>& to) {
  target_ = to;
  Follow();
}
void FollowTarget::Follow() {
  if (!target_) return;
  glm::vec3 place = target_->WorldPosition();
  const auto from = CameraThatDraws(*target_), to = CameraThatDraws(object());
  if (from && to && from != to) place = to->ViewportToWorld(from->WorldToViewport(place));
  object().SetWorldPosition({glm::vec2(place), object().WorldPosition().z});
}
