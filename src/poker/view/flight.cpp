#include "poker/view/flight.h"

#include <glm/common.hpp>

#include "engine/scene/object.h"

Tween Flight::Make(Object& piece, uint32_t table) const {
  const glm::vec3 to = piece.WorldPosition();
  const glm::vec2 endScale = piece.pose.scale, startScale = scale > 0 ? glm::vec2(scale) : endScale;
  const auto show = [=, start = from, &piece](float part) {
    piece.SetWorldPosition(glm::mix(start, to, part));
    piece.pose.scale = glm::mix(startScale, endScale, part);
  };
  show(0);
  Tween tween = TweenValue(piece, 0, 1, seconds, show);
  tween.Delay(delay).Ease(Easing::Linear).Name(name).Id(table);
  if (onStart) tween.OnStart(&piece, onStart);
  return tween;
}
