#pragma once

#include <string>

#include "platform/service.h"

/// What the game runs on, and what it asks of it. Tests set the texts and read the calls.
class Device final : public LocalService {
 public:
  static Device& Instance();
  Device();

  std::string id;  // 32 lower-case hex digits, the same at every start
  std::string model, operatingSystem, platform;
  std::string language;  // of the system, by its English name: "German"; without a screen English

  void Vibrate() { Heard("Vibrate"); }  // a desktop has nothing that shakes
  /// The game ends after this frame.
  void Quit() { quitting_ = true; }
  bool quitting() const { return quitting_; }
  /// Opens a web page, a mail or the page of an app store with the system's program for it. Any
  /// other address is refused with a warning.
  void OpenAddress(const std::string& address);

 private:
  bool quitting_ = false;
};

/// Whether somebody can see a window. Without one nothing is opened outside the game.
bool HasScreen();
