#include "promo/message_button_component.h"

#include "engine/scene/class_table.h"
#include "ui/popups/popup_manager.h"

class NotificationDialogueContainerComponent;

template class ClassTable<MessageButtonComponent, Tap<&MessageButtonComponent::ButtonPressed>>;

void MessageButtonComponent::ButtonPressed() {
  PopupManager::Instance().Open(popupOf<NotificationDialogueContainerComponent>);
}
