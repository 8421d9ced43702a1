#include "poker/view/player_context_menu.h"

#include <glm/common.hpp>
#include <utility>

#include "analytics/analytics_handler.h"
#include "engine/input/button.h"
#include "engine/input/input.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"
#include "engine/scene/tween.h"
#include "net/user_game_info.h"
#include "social/buddy_controller.h"
#include "social/profile_controller.h"
#include "ui/popups/popup_manager.h"

class ProfileView;
class ReportPlayer;

template class ClassTable<
    PlayerContextMenu, Field<&PlayerContextMenu::menu>, Field<&PlayerContextMenu::friendBtn>,
    Field<&PlayerContextMenu::muteActive>, Field<&PlayerContextMenu::muteInactive>,
    Tap<&PlayerContextMenu::OpenProfile>, Tap<&PlayerContextMenu::OpenReport>,
    Tap<&PlayerContextMenu::FriendAction>, Tap<&PlayerContextMenu::MuteAction>>;

void PlayerContextMenu::OnCreate() {
  menu->SetActive(false);
  // Disables the button instead of hiding it, because the others would move under the pointer.
  ProfileController::Instance().OnFriendsListUpdated.Add(this, [this] {
    friendBtn->Require<Button>().SetEnabled(
        ProfileController::Instance().CheckFriendToAdd(userId_));
  });
  // Releases close the menu, too: that of the opening tap is reported before the tap itself.
  Input::Instance().OnPress.Add(this,
                                [this](const Ref<Object>& pressed, bool) { OnAnyPress(pressed); });
}
void PlayerContextMenu::OnAnyPress(Ref<Object> pressed) {
  if (!pressed || !pressed->IsBelow(*menu)) Close();
}
bool PlayerContextMenu::Close() {
  const bool wasOpen = menu->activeSelf();
  menu->SetActive(false);
  return wasOpen;
}

void PlayerContextMenu::OpenMenu(int64_t userId, std::string nickname, glm::vec2 position) {
  userId_ = userId;
  nickname_ = std::move(nickname);
  friendBtn->SetActive(ProfileController::Instance().CheckFriendToAdd(userId));
  friendBtn->Require<Button>().SetEnabled(true);
  if (BuddyController& friends = BuddyController::Instance(); !friends.isKnown())
    friends.UpdateBuddyList();  // the player may be a friend already
  ShowMuted(UserGameInfo::Instance().IsPlayerMuted(userId));
  menu->SetActive(true);
  const std::vector<Ref<Button>> buttons = menu->GetAllBelow<Button>();
  for (const Ref<Button>& button : buttons) button->object().pose.scale = {1, 1};
  const auto layout = menu->GetBelow<Table>();
  layout->Layout();
  // Keep the menu on the screen, below the top bar and clear of the buttons that switch tables.
  // This object is centred on the screen.
  const glm::vec2 maxOffset = (object().size() - layout->whole()) / 2.0f - glm::vec2(48, 48);
  menu->SetWorldPosition({position, 0});
  glm::vec3& place = menu->pose.position;
  place = {glm::clamp(glm::vec2(place), -maxOffset, maxOffset - glm::vec2(87, 99)), 0};
  for (const Ref<Button>& button : buttons)
    TweenScale(button->object(), {0, 0}, 0.4).From().Ease(Easing::OutBack).Name("grow");
}

void PlayerContextMenu::OpenProfile() {
  PopupManager::Instance().Open(popupOf<ProfileView>, userId_);
}
void PlayerContextMenu::OpenReport() {
  Json reportedPlayer = Json::Object();
  reportedPlayer.Add("userId", userId_);
  reportedPlayer.Add("nickName", nickname_);
  PopupManager::Instance().Open(popupOf<ReportPlayer>, reportedPlayer);
}
void PlayerContextMenu::FriendAction() {
  ProfileController::Instance().SendFriendRequest(userId_);
  friendBtn->Require<Button>().SetEnabled(false);
}
void PlayerContextMenu::MuteAction() {
  UserGameInfo& player = UserGameInfo::Instance();
  const bool muted = !player.IsPlayerMuted(userId_);
  if (muted) player.MutePlayer(userId_);
  else player.UnMutePlayer(userId_);
  ShowMuted(muted);
  AnalyticsHandler::Instance().DeltaMutePlayer(muted ? "enableMute" : "disableMute");
}
void PlayerContextMenu::ShowMuted(bool muted) {
  muteActive->SetActive(!muted);
  muteInactive->SetActive(muted);
}
