#pragma once

#include <string>

#include "core/ui_tools.h"
#include "engine/base/callback.h"

/// The content of the default dialogue. The texts are already translated.
struct DialogueSettings {
  // Actions. Some of them decide which buttons are shown.
  static constexpr const char* NONE = "none";
  static constexpr const char* SUPPORT = "support";
  static constexpr const char* SUPPORT_BLOCK = "support_block";
  static constexpr const char* RESTART = "restart";
  static constexpr const char* RETRY = "retry";
  static constexpr const char* BLOCK = "block";
  static constexpr const char* LOGOUT = "logout";
  static constexpr const char* CLOSE_GAME = "close_game";  // handled by the table itself
  static constexpr const char* UPDATE = "update";

  int code = -1;
  int messageCode = -1;
  std::string titleText, messageText, messageText2, buttonText;
  std::string action;
  Color headerColor = UITools::COLOR_BACKGROUND_BLUE;
  Color buttonColor = UITools::COLOR_BACKGROUND_BLUE;
  bool hasCloseButton = false;
  int unansweredCall = -1;  // closes when this call is answered; -1: stays until it is closed
  // Both are called when the action button is pressed.
  Callback<> callback;
  Callback<std::string> callbackWithAction;  // receives the action
};

/// The content of a table's own error dialogue. Texts that are keys follow the language.
struct ErrorMessageDialogueSettings {
  std::string titleText, messageText, messageText2, buttonText;
  Color headerColor = UITools::COLOR_BACKGROUND_RED;
  Color buttonColor = UITools::COLOR_BACKGROUND_BLUE;
  bool hasCloseButton = false;
  bool hasApplyButton = true;
  bool closeOnButtonPress = true;
  Callback<> callback;  // called when the apply button is pressed
  int code = 0;
  bool closeOnRestore = false;     // closes when the connection is back
  bool callbackOnRestore = false;  // presses "apply" when the connection is back
  bool backgroundBlocker = true;
};
