#include "poker/view/waiting_avatar_component.h"

#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "profile/person_picture.h"
#include "ui/popups/popup_manager.h"

class ProfileView;
class FriendsMenu;

using WaitingAvatar = WaitingAvatarComponent;
template class ClassTable<WaitingAvatar, Field<&WaitingAvatar::yellowBg>,
                          Field<&WaitingAvatar::greyBg>, Field<&WaitingAvatar::chipAnimation>,
                          Field<&WaitingAvatar::avatar>, Field<&WaitingAvatar::playerName>,
                          Tap<&WaitingAvatar::showPlayerProfile>>;
template class ClassTable<WaitingDialogueComponent,
                          Tap<&WaitingDialogueComponent::InviteFriendsPressed>>;

void WaitingAvatar::ShowWaiting() {
  userId_ = 0;
  yellowBg->SetActive(false);
  greyBg->SetActive(true);
  chipAnimation->SetActive(true);
  avatar->object().SetActive(false);
  playerName->SetText("---");
}
void WaitingAvatar::PlayerJoined(int64_t newUserId, const std::string& name, int64_t hatId,
                                 const std::string& avatarUrl) {
  userId_ = newUserId;
  yellowBg->SetActive(true);
  greyBg->SetActive(false);
  chipAnimation->SetActive(false);
  avatar->object().SetActive(true);
  avatar->Show(avatarUrl, hatId);
  playerName->SetText(name);
}
void WaitingAvatar::showPlayerProfile() {
  if (userId_ > 0) PopupManager::Instance().Open(popupOf<ProfileView>, userId_);
}

void WaitingDialogueComponent::InviteFriendsPressed() {
  PopupManager::Instance().Open(popupOf<FriendsMenu>, std::vector<Value>{"open_friends", true});
}
