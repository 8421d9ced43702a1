#include "engine/scene/follow_target.h"

#include "engine/scene/camera.h"
#include "engine/scene/class_table.h"

template class ClassTable<FollowTarget, Optional<&FollowTarget::target>,
                          Field<&FollowTarget::offset>>;

void FollowTarget::SetTarget(const Ref<Object>& to) {
  target = to;
  Follow();
}
void FollowTarget::Follow() {
  if (!target) return;
  glm::vec3 place = target->WorldPosition();
  const auto from = CameraThatDraws(*target), to = CameraThatDraws(object());
  if (from && to && from != to) place = to->ViewportToWorld(from->WorldToViewport(place));
  place += glm::vec3(offset / pixelsPerUnit, 0);
  object().SetWorldPosition({glm::vec2(place), object().WorldPosition().z});
}
