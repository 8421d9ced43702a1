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

using FriendsPage = FriendsMenuContentFriends;
using ReferralsPage = FriendsMenuContentReferrals;
template class ClassTable<FriendsMenuContent, Field<&FriendsMenuContent::LoadingSprite>,
                          Field<&FriendsMenuContent::Failed>,
                          Field<&FriendsMenuContent::scrollView>, Tap<&FriendsMenuContent::Update>>;
template class ClassTable<FriendsPage, Field<&FriendsPage::FriendListObject>,
                          Field<&FriendsPage::FriendListObjectEmpty>,
                          Field<&FriendsPage::NoFriends>, Field<&FriendsPage::FriendCodeLabel>>;
template class ClassTable<ReferralsPage, Field<&ReferralsPage::ReferralListObject>>;

void FriendsMenuContent::Toggle(bool show, bool privateGameMode) {
  object().SetActive(show);
  if (!show) return;
  isPrivateGame_ = privateGameMode;
  Update();
}
void FriendsMenuContent::Update() {
  scrollView->object().SetActive(false);
  Failed->SetActive(false);
  LoadingSprite->SetActive(true);
  Ask();
}
/// Also when no answer came. Then there is nothing to show unless an earlier one is held.
void FriendsMenuContent::ContinueUpdate() {
  LoadingSprite->SetActive(false);
  Failed->SetActive(!IsKnown());
  scrollView->object().SetActive(IsKnown());
  if (!IsKnown()) return;
  Show();
  scrollView->ToStart();
}

void FriendsPage::OnCreate() {
  BuddyController::Instance().OnFriendsListUpdated.Add(this, &FriendsPage::ContinueUpdate);
  FriendCodeLabel->SetText(LocalizationController::Localize(
      *FriendCodeLabel, "buddylist_friendcode", {UserGameInfo::Instance().referrerKey}));
}
void FriendsPage::Ask() {
  NoFriends->SetActive(false);
  BuddyController::Instance().UpdateBuddyList();
}
bool FriendsPage::IsKnown() const { return BuddyController::Instance().isKnown(); }
void FriendsPage::Show() {
  FriendListObject.Show(BuddyController::Instance().GetBuddyList(),
                        [this](BuddyInfoComponent& row, const auto& buddy, int place) {
                          row.object().name = UITools::GetOrderId(place) + " - Friend";
                          row.UpdateInfo(buddy, isPrivateGame_);
                        });
  NoFriends->SetActive(BuddyController::Instance().held().empty());
  FriendListObjectEmpty->SetActive(
      !IsBuiltFor(Platform::Steam, Platform::Plinga) && !QConfig::Config().disableFacebookButtons &&
      ConnectProviderController::Instance().IsProviderProviderConnected("facebook"));
}

void ReferralsPage::OnCreate() {
  ReferralController::Instance().OnReferralUpdate.Add(this, &ReferralsPage::ContinueUpdate);
}
void ReferralsPage::Ask() { ReferralController::Instance().UpdateReferralData(); }
bool ReferralsPage::IsKnown() const { return ReferralController::Instance().isKnown(); }
void ReferralsPage::Show() {
  const auto& referrals = ReferralController::Instance().GetReferrals();
  UserGameInfo::Instance().referralsCount = int(referrals.size());
  ReferralListObject.Show(referrals, [](ListObjectReferral& row, const auto& one, int place) {
    row.object().name = UITools::GetOrderId(place) + " - Referral";
    row.UpdateInfo(one);
  });
}
