#include "core/top_bar_controller.h"

#include "core/dialogue_settings.h"
#include "engine/scene/class_table.h"

template class ClassTable<TopBarController>;

glm::vec3 TopBarController::GetPositionProfileButton() const {
  return mTopBar->FindNearest("XpButton")->WorldPosition();
}

void TopBarController::OpenDefaultPopup(DialogueSettings settings) {
  OnOpenDefaultPopup(std::move(settings));
}
