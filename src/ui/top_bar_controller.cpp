#include "ui/top_bar_controller.h"

#include "core/q_config.h"
#include "engine/input/input.h"
#include "engine/scene/class_table.h"
#include "ui/loading/loading_and_login_component.h"
#include "ui/popups/dialogue_settings.h"
#include "ui/popups/occupation.h"
#include "ui/popups/popup_manager.h"

class QuitGameComponent;

template class ClassTable<TopBarController>;

float TopBarController::BarHeight() const {
  const bool isHidden = !mTopBar || LoadingAndLoginComponent::IsShown();
  return isHidden ? 0 : mTopBar->FindNearest("Strip")->size().y;
}
glm::vec3 TopBarController::GetPositionProfileButton() const {
  return mTopBar->FindNearest("XpButton")->WorldPosition();
}

void TopBarController::OpenDefaultPopup(DialogueSettings settings) {
  OnOpenDefaultPopup(std::move(settings));
}

void TopBarController::OnCreate() { Input::Instance().OnBack.Add(this, &TopBarController::GoBack); }
void TopBarController::GoBack() {
  for (const Occupation* one : Occupation::All())
    if (one->goBack && one->isOn()) return one->goBack();
  if (IsBuiltFor(Platform::Android, Platform::Steam))
    PopupManager::Instance().Open(popupOf<QuitGameComponent>);
}
