#include "progress/achievement_button_component.h"

#include "engine/scene/class_table.h"
#include "ui/popups/popup_manager.h"

class AchievementDialogueContainerComponent;

template class ClassTable<AchievementButtonComponent,
                          Tap<&AchievementButtonComponent::ButtonPressed>>;

void AchievementButtonComponent::ButtonPressed() {
  PopupManager::Instance().Open(popupOf<AchievementDialogueContainerComponent>);
}
