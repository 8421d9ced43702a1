#include "profile/inventory_button_component.h"

#include "engine/scene/class_table.h"
#include "engine/scene/tween.h"
#include "ui/popups/popup_manager.h"

class InventoryDialogueContainerComponent;

template class ClassTable<InventoryButtonComponent, Field<&InventoryButtonComponent::newMark>,
                          Tap<&InventoryButtonComponent::ButtonPressed>>;

void InventoryButtonComponent::ToggleNew(bool on) {
  newMark->SetActive(on);
  newMark->pose.scale = {1, 1};
  TweenScale(*newMark, {1.5f, 1.5f}, 0.2).Ease(Easing::InQuad).Name("pulse").OnEnd(this, [this] {
    TweenScale(*newMark, {1, 1}, 0.2).Name("pulse");
  });
}
void InventoryButtonComponent::ButtonPressed() {
  PopupManager::Instance().Open(popupOf<InventoryDialogueContainerComponent>);
}
