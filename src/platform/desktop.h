#pragma once

#include <string>

#include "platform/local_service.h"

/// Functions of the desktop. Without a screen, they only record their calls.
class Desktop final : public LocalService {
 public:
  static Desktop& Instance();

  /// Shows a message. The game waits until the player has pressed the button.
  void Alert(const std::string& title, const std::string& text, const std::string& button);
  void ComposeMail(const std::string& to, const std::string& subject, const std::string& body);
  void Copy(const std::string& text);  // to the clipboard
  /// Opens a mail without an address, in which the player can send the text to somebody.
  void Share(const std::string& title, const std::string& subject, const std::string& text);
};
