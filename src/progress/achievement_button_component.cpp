#include "progress/achievement_button_component.h"

#include "engine/scene/class_table.h"
#include "progress/achievement_menu.h"
#include "ui/top_bar_controller.h"

template class ClassTable<AchievementButtonComponent,
                          Tap<&AchievementButtonComponent::ButtonPressed>>;

void AchievementButtonComponent::ButtonPressed() {
  TopBarController::Instance().Open(AchievementDialogueContainerComponent::popup);
}
