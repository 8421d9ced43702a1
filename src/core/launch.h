#pragma once

#include <string>

/// The program's command-line options.
struct Launch {
  /// The local server's address. Its API is at "/api/"; "/check.txt" answers "reachable".
  std::string server = "http://127.0.0.1:8080";
  bool inWindow = false;  // don't switch to full screen at the start
};
inline Launch launch;
