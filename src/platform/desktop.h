#pragma once

#include <string>

#include "platform/service.h"

/// What the desktop itself offers. Without a screen nothing opens; the calls are kept.
class Desktop final : public LocalService {
 public:
  static Desktop& Instance();

  /// The game stands still until the player has pressed the button.
  void Alert(const std::string& title, const std::string& text, const std::string& button);
  void ComposeMail(const std::string& to, const std::string& subject, const std::string& body);
  void Copy(const std::string& text);  // to the clipboard
  /// Hands a text to other people: a mail that still lacks its address.
  void Share(const std::string& title, const std::string& subject, const std::string& text);
};
