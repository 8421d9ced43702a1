#include "social/friends_menu_content.h"

#include "accounts/connect_provider_controller.h"
#include "core/localization_controller.h"
#include "core/q_config.h"
#include "core/ui_tools.h"
#include "engine/input/scroll_view.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "net/user_game_info.h"
#include "social/buddy_controller.h"
#include "social/buddy_info_component.h"
#include "social/list_object_referral.h"
#include "social/referral_controller.h"

template class ClassTable<FriendsMenuContent, Field<&FriendsMenuContent::LoadingSprite>,
                          Field<&FriendsMenuContent::Failed>,
                          Field<&FriendsMenuContent::scrollView>>;
template class ClassTable<FriendsMenuContentFriends,
                          Field<&FriendsMenuContentFriends::FriendListObject>,
                          Field<&FriendsMenuContentFriends::FriendListObjectEmpty>,
                          Field<&FriendsMenuContentFriends::NoFriends>,
                          Field<&FriendsMenuContentFriends::FriendCodeLabel>>;
template class ClassTable<FriendsMenuContentReferrals,
                          Field<&FriendsMenuContentReferrals::ReferralListObject>>;

void FriendsMenuContent::Toggle(bool show, bool privateGameMode) {
  object().SetActive(show);
  if (!show) return;
  isPrivateGame_ = privateGameMode;
  scrollView->object().SetActive(false);
  Failed->SetActive(false);
  LoadingSprite->SetActive(true);
  RequestData();
}
/// Called when the data has arrived or the request has failed; then older data is shown, if any.
/// Also called at once if the last request is recent. That one may still be under way.
void FriendsMenuContent::ContinueUpdate() {
  if (IsLoading() && !IsKnown()) return;
  LoadingSprite->SetActive(false);
  Failed->SetActive(!IsKnown());
  scrollView->object().SetActive(IsKnown());
  if (!IsKnown()) return;
  Show();
  scrollView->ToStart();
}

void FriendsMenuContentFriends::OnCreate() {
  BuddyController::Instance().OnFriendsListUpdated.Add(this,
                                                       &FriendsMenuContentFriends::ContinueUpdate);
  FriendCodeLabel->SetText(LocalizationController::Localize(
      *FriendCodeLabel, "buddylist_friendcode", {UserGameInfo::Instance().referrerKey}));
}
void FriendsMenuContentFriends::RequestData() {
  NoFriends->SetActive(false);
  BuddyController::Instance().UpdateBuddyList();
}
bool FriendsMenuContentFriends::IsKnown() const { return BuddyController::Instance().isKnown(); }
bool FriendsMenuContentFriends::IsLoading() const {
  return BuddyController::Instance().isLoading();
}
void FriendsMenuContentFriends::Show() {
  FriendListObject.Show(BuddyController::Instance().GetBuddyList(),
                        [this](BuddyInfoComponent& row, const auto& buddy, int place) {
                          row.object().name = UITools::GetOrderId(place) + " - Friend";
                          row.UpdateInfo(buddy, isPrivateGame_);
                        });
  NoFriends->SetActive(BuddyController::Instance().currentFriends().empty());
  FriendListObjectEmpty->SetActive(
      !IsBuiltFor(Platform::Steam, Platform::Plinga) && !QConfig::Config().disableFacebookButtons &&
      ConnectProviderController::Instance().IsProviderProviderConnected("facebook"));
}

void FriendsMenuContentReferrals::OnCreate() {
  ReferralController::Instance().OnReferralUpdate.Add(this,
                                                      &FriendsMenuContentReferrals::ContinueUpdate);
}
void FriendsMenuContentReferrals::RequestData() {
  ReferralController::Instance().UpdateReferralData();
}
bool FriendsMenuContentReferrals::IsKnown() const {
  return ReferralController::Instance().isKnown();
}
bool FriendsMenuContentReferrals::IsLoading() const {
  return ReferralController::Instance().isLoading();
}
void FriendsMenuContentReferrals::Show() {
  const auto& referrals = ReferralController::Instance().GetReferrals();
  UserGameInfo::Instance().referralsCount = int(referrals.size());
  ReferralListObject.Show(referrals, [](ListObjectReferral& row, const auto& one, int place) {
    row.object().name = UITools::GetOrderId(place) + " - Referral";
    row.UpdateInfo(one);
  });
}
