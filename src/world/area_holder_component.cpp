#include "world/area_holder_component.h"

#include "engine/input/touch.h"
#include "engine/scene/class_table.h"
#include "world/drag_snap_script.h"

template class ClassTable<AreaHolderComponent>;

/// The drag area has a layer of its own: a press on a sign goes to the sign, one on the scenery
/// moves the strip.
void AreaHolderComponent::OnCreate() {
  dragCollider_ = object().AddObject("DragCollider");
  dragCollider_->layer = Layer::MapDrag;
  dragCollider_->Add<TouchArea>();
  dragSnap_ = dragCollider_->Add<DragSnapScript>();
  SetDragColliderPosition(0);
}
void AreaHolderComponent::ToggleDragCollider(bool state) { dragCollider_->SetActive(state); }
void AreaHolderComponent::SetDragCollider(float xSize, int counter) {
  dragSnap_->SetDragCollider(object(), xSize, counter);
}
void AreaHolderComponent::NavigateToArea(int areaId) { dragSnap_->MoveTo(areaId); }
void AreaHolderComponent::PlaceAt(int areaId) { dragSnap_->PlaceAt(areaId); }
void AreaHolderComponent::SetDragColliderPosition(float xPos) {
  dragCollider_->pose.position.x = xPos;
  dragCollider_->pose.position.z = 10;  // behind the buildings
}
