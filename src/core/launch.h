#pragma once

#include <string>

/// What the program was told at its start.
struct Launch {
  /// The local server. Its calls are below "/api/", and "/check.txt" says "reachable".
  std::string server = "http://127.0.0.1:8080";
  bool inWindow = false;  // the game must not ask for full screen by itself
};
inline Launch launch;
