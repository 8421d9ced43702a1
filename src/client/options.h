#pragma once

#include <optional>
#include <string>

/// The program's arguments.
struct Options {
  struct Size {
    int width = 0, height = 0;
  };

  std::optional<Size> window;  // none: full screen, unless the player chose otherwise
  Size size{1280, 720};        // headless
  bool headless = false;
  bool sockets = false;  // a journey reaches its server as one that runs elsewhere
  std::string server;    // the address of a server that runs already
  std::string journey, shots = "shots";
  std::string show, data, shot;
  std::string language;
};

/// Throws what is wrong with the arguments.
Options ReadOptions(int count, char** arguments);
