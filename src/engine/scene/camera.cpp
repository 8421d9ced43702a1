#include "engine/scene/camera.h"

#include <vector>

#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"

template class ClassTable<Camera, Field<&Camera::layer>, Field<&Camera::size>>;

namespace {
constexpr int cameraCount = 4;

/// All cameras, by their place in the drawing order. The last active one of each place is used.
std::vector<Ref<Camera>> shown[cameraCount];

Camera* LastShown(int order) {
  std::vector<Ref<Camera>>& all = shown[order];
  std::erase_if(all, [](const Ref<Camera>& camera) { return !camera; });
  for (auto camera = all.rbegin(); camera != all.rend(); ++camera)
    if ((*camera)->Active()) return camera->Get();
  return nullptr;
}

Camera& AddCamera(Object& object, Layer layer) {
  auto& camera = static_cast<Camera&>(object.Attach(componentClass<Camera>));
  camera.layer = layer;
  object.Refresh();
  return camera;
}
}  // namespace

void Camera::OnEnable() {
  const int order = CameraOrder(layer);
  if (order < 0) throw std::runtime_error("no camera draws layer " + EnumName(layer));
  std::erase(shown[order], Ref<Camera>(*this));
  shown[order].push_back(*this);
}

float Camera::Aspect() const {
  return Screen::Current().Aspect() * viewport.width / viewport.height;
}
Bounds Camera::View() const {
  const glm::vec2 middle(object().WorldPosition()), half(size * Aspect(), size);
  return {middle - half, middle + half};
}
glm::vec3 Camera::WorldToViewport(const glm::vec3& world) const {
  const Bounds view = View();
  const glm::vec2 part = (glm::vec2(world) - view.low) / view.Size();
  return {part, world.z - object().WorldPosition().z};
}
glm::vec3 Camera::ViewportToWorld(const glm::vec3& point) const {
  const Bounds view = View();
  return {view.low + glm::vec2(point) * view.Size(), point.z + object().WorldPosition().z};
}
glm::vec3 Camera::WorldToScreen(const glm::vec3& world) const {
  const Screen& screen = Screen::Current();
  const glm::vec3 point = WorldToViewport(world);
  return {(viewport.x + point.x * viewport.width) * float(screen.width()),
          (viewport.y + point.y * viewport.height) * float(screen.height()), point.z};
}
glm::vec3 Camera::ScreenToWorld(const glm::vec3& point) const {
  const Screen& screen = Screen::Current();
  return ViewportToWorld({(point.x / float(screen.width()) - viewport.x) / viewport.width,
                          (point.y / float(screen.height()) - viewport.y) / viewport.height,
                          point.z});
}
Ray Camera::RayThrough(glm::vec2 screenPoint) const { return {ScreenToWorld({screenPoint, 0})}; }

Found<Camera> CameraOf(Layer layer) {
  const int order = CameraOrder(layer);
  if (order < 0) return nullptr;
  if (Camera* camera = LastShown(order)) return camera;
  if (order > 0) return &CreateRoot(layer).camera;
  Object& object = World::Current().root().AddObject("Main Camera");
  object.layer = layer;
  return &AddCamera(object, layer);
}
Found<Camera> CameraThatDraws(const Object& object) {
  const auto panel = object.GetAbove<Panel>();
  return CameraOf(panel ? panel->object().layer : object.layer);
}
const Camera* CameraAt(int order) { return LastShown(order); }

RootParts CreateRoot(Layer layer) {
  Object& top = World::Current().root().AddObject("UI Root");
  top.layer = layer;
  UIRoot& root = top.Add<UIRoot>();
  Panel& panel = top.Add<Panel>();
  return {root, panel, AddCamera(top.AddObject("Camera"), layer)};
}
