#pragma once

#include <deque>
#include <functional>
#include <glm/vec2.hpp>
#include <string>
#include <vector>

class Object;

/// What a journey does besides using the client; the program gives it this.
struct JourneyWorld {
  /// Ends the client as a closed window does and starts it again. Fresh: with nothing stored.
  /// In between the function may change what is stored.
  std::function<void(bool fresh, const std::function<void()>& between)> restart;
  std::function<void(const std::string& language)> setDeviceLanguage;
  std::function<void(double seconds)> sleep;
  std::function<void(const std::string& change)> changeServer;  // "away", "back" or JSON
  std::function<void(const std::string& path)> saveScreen;
};

/// Plays a script against the client as a player would. The README lists its steps.
class Journey {
 public:
  /// Reads the whole script first: a step that doesn't exist throws before anything runs.
  Journey(const std::string& file, std::string shots, JourneyWorld world);
  ~Journey();

  /// Goes on after a frame. False at the end; a step that fails throws and is named.
  bool Go();
  /// Throws when there was an error line that the script didn't announce.
  void CheckErrors();

 private:
  using Words = std::vector<std::string>;
  /// Called once a frame until it says that it is done.
  using Action = bool (Journey::*)(const Words&);
  struct StepKind {
    std::string_view name;
    std::string_view
        words;  // t: text, n: number, k: key, r: the rest of the line; ?: may be missing
    Action action;
  };
  struct Step {
    std::string place;  // as an error names it: file, line and text
    Words words;
    Action action;
  };
  static const StepKind kinds[];

  Step Read(const std::string& line) const;

  bool Wait(const Words& words);
  bool Gone(const Words& words);
  bool Tap(const Words& words);
  bool Drag(const Words& words);
  bool Wheel(const Words& words);
  bool Type(const Words& words);
  bool PressKey(const Words& words);
  bool See(const Words& words);
  bool After(const Words& words);
  bool Open(const Words& words);
  bool Start(const Words& words);
  bool ChangeStore(const Words& words);
  bool ChangeDevice(const Words& words);
  bool ChangeServer(const Words& words);
  bool AllowError(const Words& words);
  bool SaveShot(const Words& words);

  void PressOn(const std::string& name);

  const std::string shots_;
  const JourneyWorld world_;
  std::deque<Step> steps_;
  double seconds_ = 0;                          // of game time since the step began
  int frame_ = 0;                               // of the step
  glm::vec2 point_{0, 0};                       // where the pointer went down
  std::vector<std::string> errors_;             // since the last look
  std::vector<std::string> allowed_;            // parts of them that the next step may write
  std::vector<std::function<void()>> changes_;  // of the store, for the next start
};
