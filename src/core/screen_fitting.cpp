#include "core/screen_fitting.h"

#include "core/q_config.h"
#include "engine/drawing/screen.h"
#include "engine/scene/anchors.h"
#include "engine/scene/camera.h"
#include "engine/scene/class_table.h"

template class ClassTable<CameraAspectRatio>;
template class ClassTable<CameraPositioningScript, Optional<&CameraPositioningScript::uiCamera>,
                          Field<&CameraPositioningScript::viewPortX>,
                          Field<&CameraPositioningScript::offsetX>>;
template class ClassTable<ScaleForTabletScript, Optional<&ScaleForTabletScript::uiAnchor>>;

void CameraAspectRatio::SetResolutionAspect() {
  if (!thisBuild->isWindowResizable) return;
  // The width of the window, relative to a 16:9 window of its height.
  const float part = Screen::Current().Aspect() / (16.0f / 9);
  const float width = std::min(1 / part, 1.0f), height = std::min(part, 1.0f);
  object().Require<Camera>().viewport = {(1 - width) / 2, (1 - height) / 2, width, height};
}

void CameraPositioningScript::OnCreate() {
  if (!uiCamera) return;
  glm::vec3 position = object().WorldPosition();
  position.x = uiCamera->ViewportToWorld({viewPortX, 0, 0}).x + offsetX;
  object().SetWorldPosition(position);
}

void ScaleForTabletScript::OnStart() {
  const float aspect = CameraThatDraws(object())->Aspect();
  const float scale = aspect < 1.5f ? 0.86f : aspect < 1.6f ? 0.85f : 1;
  object().pose.scale = {scale, scale};
  if (!uiAnchor) return;
  uiAnchor->offset *= scale;
  uiAnchor->SetEnabled(true);
}
