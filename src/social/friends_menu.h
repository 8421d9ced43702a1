#pragma once

#include "ui/popups/popup_base.h"

class FriendsMenuContent;
class Table;
class TitleTab;

/// The player's friends, and on a second page those whom he has brought into the game.
///
/// Its argument is none or a list: how it opens, whether for a private table, to which friends are
/// called, and how many friends and rewards are new.
class FriendsMenu : public PopupBase {
 public:
  static constexpr const char *OPEN_AS_FRIENDS = "open_friends",
                              *OPEN_AS_REFERRAL = "open_referral";

  void CustomStart(const Value& argument) override;
  void Closed() override { activeTab_ = 0; }

 private:
  void OnCreate() override;
  void TabPressed(int tab);
  void ShowButtons();
  void ShowFriendCount();
  void ShowReferralCount();

  void ReferPressed();
  void InviteRefPressed();
  void InviteFbPressed();
  void ConnecFbtPressed();
  void AddFriendPressed();
  void ClosePressed() { Close(); }

  Ref<TitleTab> TabFriends, TabReferrals;
  Ref<FriendsMenuContent> FriendsPage, ReferralsPage;
  Ref<Table> ButtonGrid;
  Ref<Object> ButtonReferred, ButtonInviteRef, ButtonConnectFB, ButtonInviteFB, ButtonAddFriends;

  int activeTab_ = 0;  // 1: friends, 2: referrals, 0: it is closed
  bool isPrivateGame_ = false;
  int newFriends_ = 0, newReferrals_ = 0;
};
