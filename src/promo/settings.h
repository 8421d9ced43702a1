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

/// What stands at the end of a setting's row.
enum class SettingControl { Arrow, Flag, Toggle, Email, Facebook };

/// One setting. Its value lies with whoever acts on it, who is asked each time.
struct Setting {
  SettingType type;
  const char* name;   // of its row
  const char* title;  // a key; of an account the beginning of two
  SettingControl control;
  bool (*exists)();       // for this player, on this device
  void (*press)();        // a toggle's flips it
  bool (*isOn)();         // a toggle shows it; of an account: it is connected
  bool (*isOpen)() = {};  // whether it can be pressed; without one always

  std::string TitleKey() const;
};

const std::vector<Setting>& AllSettings();    // in their order
std::vector<const Setting*> ShownSettings();  // those that have a row
