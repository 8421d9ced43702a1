#pragma once

#include "ui/popups/popup_base.h"

class FriendsMenuContent;
class Table;
class TitleTab;

/// The friends menu: one page with the player's friends and one with those whom the player has
/// invited into the game.
///
/// Its argument is empty or FriendsMenuArguments.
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

  int activeTab_ = 0;  // 1: friends, 2: referrals, 0: closed
  bool isPrivateGame_ = false;
  int newFriends_ = 0, newReferrals_ = 0;
};
