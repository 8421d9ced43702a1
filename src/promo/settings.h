#pragma once

#include <string>
#include <vector>

enum class SettingType {
  COUPON,
  LANGUAGE,
  MUSIC,
  SOUND,
  USER_NAME,
  CUSTOMER_SERVICE,
  LEGAL,
  FULLSCREEN,
  EMAIL,
  FACEBOOK,
  FREE_CHIPS,
  FRIENDS_ACTIVITY,
  GAME_ALERTS,
  VIBRATE,
  CONTACT_US,
  HAND_RANKINGS,
  GAME_CENTER,
  DISABLE_CHAT,
  CHAT_SUGGESTIONS,
  RESTORE,
  FRIENDS_NOTIFICATIONS,
  TEAM_NOTIFICATIONS,
  REFER_FRIENDS,
  REFER_A_FRIEND,
  HAT_ANIMATIONS,
  HAND_INDICATOR,
  TEAM_INVITES,
  HIGH_PERFORMANCE
};

/// The control at the end of a setting's row.
enum class SettingControl { Arrow, Flag, Toggle, Email, Facebook };

/// One setting. Its value isn't kept here, but read each time from the class that uses it.
struct Setting {
  SettingType type;
  const char* name;   // of the row's object
  const char* title;  // a text key; see TitleKey() for accounts
  SettingControl control;
  bool (*exists)();       // whether this player has it on this device
  void (*press)();        // also flips a toggle
  bool (*isOn)();         // a toggle's state, or whether an account is connected
  bool (*isOpen)() = {};  // whether it can be pressed; none: always

  std::string TitleKey() const;
};

const std::vector<Setting>& AllSettings();    // in the order of their rows
std::vector<const Setting*> ShownSettings();  // those that have a row
