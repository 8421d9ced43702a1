#include "poker/view/waiting_avatar_component.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "profile/person_picture.h"
#include "ui/popups/popup_arguments.h"
#include "ui/popups/popup_manager.h"

class ProfileView;
class FriendsMenu;

template class ClassTable<
    WaitingAvatarComponent, Field<&WaitingAvatarComponent::yellowBg>,
    Field<&WaitingAvatarComponent::greyBg>, Field<&WaitingAvatarComponent::chipAnimation>,
    Field<&WaitingAvatarComponent::avatar>, Field<&WaitingAvatarComponent::playerName>,
    Tap<&WaitingAvatarComponent::showPlayerProfile>>;
template class ClassTable<WaitingDialogueComponent,
                          Tap<&WaitingDialogueComponent::InviteFriendsPressed>>;

void WaitingAvatarComponent::ShowWaiting() {
  userId_ = 0;
  yellowBg->SetActive(false);
  greyBg->SetActive(true);
  chipAnimation->SetActive(true);
  avatar->object().SetActive(false);
  playerName->SetText("---");
}
void WaitingAvatarComponent::PlayerJoined(int64_t newUserId, const std::string& name, int64_t hatId,
                                          const std::string& avatarUrl) {
  userId_ = newUserId;
  yellowBg->SetActive(true);
  greyBg->SetActive(false);
  chipAnimation->SetActive(false);
  avatar->object().SetActive(true);
  avatar->Show(avatarUrl, hatId);
  playerName->SetText(name);
}
void WaitingAvatarComponent::showPlayerProfile() {
  if (userId_ > 0) PopupManager::Instance().Open(popupOf<ProfileView>, userId_);
}

void WaitingDialogueComponent::InviteFriendsPressed() {
  PopupManager::Instance().Open(popupOf<FriendsMenu>, FriendsMenuArguments{.isPrivateGame = true});
}
