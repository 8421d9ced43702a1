#pragma once

#include <string>
#include <vector>

#include "platform/service.h"

/// What the game runs on, and what it asks of it. Tests set the texts and read the calls.
class Device final : public LocalService {
 public:
  static Device& Instance();
  Device();

  std::string id;  // 32 lower-case hex digits, the same at every start if KeepId() says so
  std::string model, operatingSystem, platform;
  std::string language;  // of the system, by its English name: "German"; without a screen English

  /// It has a window, a mouse and no store of apps, whatever the profile says. Tests of other
  /// devices clear it.
  bool isDesktop = true;

  /// False while the id can't be written, as on a full disk; each call tries again.
  bool KeepId();

  void Vibrate() { Heard("Vibrate"); }  // a desktop has nothing that shakes
  /// The game ends after this frame.
  void Quit() { quitting_ = true; }
  bool quitting() const { return quitting_; }
  /// Opens a web page, a mail or the page of an app store with the system's program for it. Any
  /// other address is refused with a warning.
  void OpenAddress(const std::string& address);
  Event<std::string> OnNotOpened;  // the system has nothing that opens this address
  bool IsOpening() const { return !openers_.empty(); }
  std::string opener;  // the system's program; none without a screen

 private:
  /// It may run as long as what it opens.
  struct Opener {
    int process;  // 0: it could not be started
    double since;
    std::string address;
  };
  void CheckOpeners();

  std::vector<Opener> openers_;
  bool isIdKept_ = true;
  bool quitting_ = false;
};

/// Whether somebody can see a window. Without one nothing is opened outside the game.
bool HasScreen();
