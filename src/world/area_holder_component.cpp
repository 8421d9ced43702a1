#include "world/area_holder_component.h"

#include "engine/input/touch.h"
#include "engine/scene/class_table.h"
#include "world/drag_snap_script.h"

template class ClassTable<AreaHolderComponent>;

/// A press on a sign goes to the sign, one on the scenery moves the strip.
void AreaHolderComponent::OnCreate() {
  mDragCollider = object().AddObject("DragCollider");
  mDragCollider->layer = 18;
  mDragCollider->Add<TouchArea>();
  mDragSnap = mDragCollider->Add<DragSnapScript>();
  SetDragColliderPosition(0);
}
void AreaHolderComponent::ToggleDragCollider(bool state) { mDragCollider->SetActive(state); }
void AreaHolderComponent::SetDragCollider(float xSize, int counter) {
  mDragSnap->SetDragCollider(object(), xSize, counter);
}
void AreaHolderComponent::NavigateToArea(int areaId) { mDragSnap->MoveTo(areaId); }
void AreaHolderComponent::PlaceAt(int areaId) { mDragSnap->PlaceAt(areaId); }
void AreaHolderComponent::SetDragColliderPosition(float xPos) {
  mDragCollider->pose.position.x = xPos;
  mDragCollider->pose.position.z = 10;  // behind the buildings
}
