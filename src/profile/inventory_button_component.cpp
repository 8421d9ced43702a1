#include "profile/inventory_button_component.h"

#include "engine/scene/class_table.h"

template class ClassTable<InventoryButtonComponent, Field<&InventoryButtonComponent::newMark>>;

void InventoryButtonComponent::ToggleNew(bool on) { newMark->SetActive(on); }
