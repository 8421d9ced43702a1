#include "poker/view/poker_background_component.h"

#include "engine/drawing/widget.h"
#include "engine/scene/camera.h"
#include "engine/scene/class_table.h"

template class ClassTable<PokerBackgroundComponent, Field<&PokerBackgroundComponent::background>,
                          Optional<&PokerBackgroundComponent::table>,
                          Optional<&PokerBackgroundComponent::overlayLeft>,
                          Optional<&PokerBackgroundComponent::overlayRight>,
                          Optional<&PokerBackgroundComponent::overlayTopLeft>,
                          Optional<&PokerBackgroundComponent::overlayTopRight>,
                          Optional<&PokerBackgroundComponent::overlayBottomLeft>,
                          Optional<&PokerBackgroundComponent::overlayBottomRight>>;

void PokerBackgroundComponent::OnCreate() {
  const Camera& camera = *CameraOf(Layer::Table);
  object().SetWorldPosition({0, camera.ViewportToWorld({0, 0.5, 0}).y, 0});
  const struct {
    const Ref<Object>& overlay;
    glm::vec2 at;  // in viewport coordinates
    float lower;
  } places[] = {
      {overlayTopLeft, {-0.05, 1.05}, 0.4},   {overlayTopRight, {1.05, 1.05}, 0.4},
      {overlayBottomLeft, {-0.05, -0.05}, 0}, {overlayBottomRight, {1.05, -0.05}, 0},
      {overlayLeft, {-0.5, 0.46}, 0},         {overlayRight, {1.05, 0.46}, 0},
  };
  for (const auto& place : places) {
    if (!place.overlay) continue;
    const glm::vec3 point = camera.ViewportToWorld({place.at, 0});
    place.overlay->SetWorldPosition({point.x, point.y - place.lower, 0});
    place.overlay->Require<Widget>().depth = 1;
  }
}
void PokerBackgroundComponent::OnStart() {
  int order = 0;
  for (const Ref<Object>& part : {background, table}) {
    if (!part) continue;
    part->Require<Widget>().sorting = SortingLayer::Background;
    part->Require<Widget>().depth = order++;
  }
}
void PokerBackgroundComponent::ScaleBackground(float scale) {
  if (table) table->pose.scale *= scale;
}
