#pragma once

#include "engine/scene/manager.h"

/// What the settings do to the player's accounts and at the backend.
class SettingsController : public Manager<SettingsController> {
 public:
  // Accounts.
  void ConnectFacebook();
  void FacebookInviteFriends();
  void EmailConnect();
  /// Leaves all tables, then the account: the login screen follows. Only the first press counts.
  void LogOut();
  Event<> OnLeaveTables;  // now, without a question
  void FacebookLogOut();  // forgets the last login and starts the game again
  Event<> OnFacebookConnectEvent;

  // What the backend may send him. It tells the choice with the next login.
  void OnFriendNotificationsToggle(bool enabled);
  void OnTeamNotificationsToggle(bool enabled);
  void OnTeamsInviteNotificationsToggle(bool enabled);

  // Pages of support that have no row.
  Event<bool> OnCustomerServiceToggleEvent, OnContactFormToggleEvent, OnLegalToggleEvent;

 private:
  Routine LeaveAndLogOut();

  bool isLeaving_ = false;
};
