#include "promo/message_button_component.h"

#include "engine/scene/class_table.h"
#include "promo/notification_dialogue_container_component.h"
#include "ui/top_bar_controller.h"

template class ClassTable<MessageButtonComponent, Tap<&MessageButtonComponent::ButtonPressed>>;

void MessageButtonComponent::ButtonPressed() {
  TopBarController::Instance().Open(NotificationDialogueContainerComponent::popup);
}
