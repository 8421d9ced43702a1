#pragma once

#include <string>
#include <vector>

#include "platform/local_service.h"

/// The device that the game runs on. Tests set its fields and read the calls.
class Device final : public LocalService {
 public:
  static Device& Instance();
  Device();

  std::string id;  // 32 lower-case hex digits, the same at every start if StoreId() returns true
  std::string model, operatingSystem, platform;
  std::string language;  // of the system, in English: "German"; "English" without a screen

  /// The device has a window, a mouse and no app store, whatever the profile says. Tests of other
  /// devices clear it.
  bool isDesktop = true;

  /// Stores the id. Returns false if that fails, as on a full disk; each call tries again.
  bool StoreId();

  void Vibrate() { RecordCall("Vibrate"); }  // a desktop can't vibrate
  /// Ends the game after this frame.
  void Quit() { quitting_ = true; }
  bool quitting() const { return quitting_; }
  /// Opens a web page, a mail or a page of an app store with the system's program for it. Refuses
  /// any other address with a warning.
  void OpenExternalUrl(const std::string& address);
  Event<std::string> OnOpenFailed;  // the system has no program for this address
  bool IsOpening() const { return !openers_.empty(); }
  std::string opener;  // the system's program that opens addresses; "" without a screen

 private:
  /// A started program. It may run as long as what it opens.
  struct Opener {
    int process;  // 0: it couldn't be started
    double since;
    std::string address;
  };
  void CheckOpeners();

  std::vector<Opener> openers_;
  bool isIdKept_ = true;
  bool quitting_ = false;
};

/// Returns whether anybody can see a window. If not, nothing is opened outside the game.
bool HasScreen();
