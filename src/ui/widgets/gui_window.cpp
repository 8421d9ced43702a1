#include "ui/widgets/gui_window.h"

#include <glm/common.hpp>

#include "engine/input/drag_object.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/text/label.h"
#include "ui/widgets/gui_manager.h"

void GUIWindow::OnCreate() {
  auto& manager = object().Require<GUIManager>();
  window_ = AddChild(manager._skin, object());
  content_ = window_->FindNearest("Content");
  window_->FindNearest("Title")->Require<Label>().SetText(_windowName);
  window_->GetOrAdd<DragObject>();
  window_->pose.position = {-object().size().x, object().size().y, 0};  // the upper left corner
  manager.DoOnGUI.Add(this, &GUIWindow::DoWindow);
}

void GUIWindow::DoWindow() {
  window_->SetActive(Active());
  if (!Active()) return;
  DoWindowContent();
  const glm::vec2 room = glm::max(object().size() - window_->size(), 0.0f) / 2.0f;
  glm::vec3& place = window_->pose.position;
  place = {glm::clamp(glm::vec2(place), -room, room), place.z};
}
