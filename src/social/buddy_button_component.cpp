#include "social/buddy_button_component.h"

#include <utility>

#include "engine/scene/class_table.h"
#include "net/user_game_info.h"
#include "social/buddy_controller.h"
#include "social/friends_menu.h"
#include "social/referral_controller.h"
#include "ui/popups/popup_arguments.h"
#include "ui/popups/popup_manager.h"

template class ClassTable<BuddyButtonComponent, Tap<&BuddyButtonComponent::ButtonPressed>>;

void BuddyButtonComponent::OnCreate() {
  BuddyController::Instance().OnUpdateFriendMenuCounter.Add(this,
                                                            &BuddyButtonComponent::AddFriends);
  ReferralController::Instance().OnReferralUpdate.Add(this, &BuddyButtonComponent::AddReferrals);
  AddFriends(UserGameInfo::Instance().onlineFriendsCount);
}

void BuddyButtonComponent::AddFriends(int count) {
  newFriends_ = count;
  SetAmount(amount_ += count);
}
void BuddyButtonComponent::AddReferrals() {
  newReferrals_ = 0;
  for (const auto& referral : ReferralController::Instance().GetDataClaimableReferral())
    newReferrals_ += seenReferrals_.insert(referral->user.userId).second;
  SetAmount(amount_ += newReferrals_);
}

/// Opens the menu and resets the badge, because the menu shows what is new.
void BuddyButtonComponent::ButtonPressed() {
  amount_ = 0;
  PopupManager::Instance().Open(popupOf<FriendsMenu>,
                                FriendsMenuArguments{.newFriends = std::exchange(newFriends_, 0),
                                                     .newReferrals = newReferrals_});
  AddReferrals();
}
