#pragma once

#include <string>

/// The trail that the client's own code leaves for later diagnosis. Its lines never reach the
/// engine's log.
struct DebugLogger {
  static void LogError(const std::string& tag, const std::string& message);
  static void LogGameEvent(const std::string& message);  // a step of the game's flow
  static void LeaveBreadcrumb(const std::string& message);
  static void NotifyBugsnag(const std::string& message);  // of a state that should not occur
};
