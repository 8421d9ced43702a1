#pragma once

#include <optional>
#include <string>

/// The program's arguments.
struct Options {
  struct Size {
    int width = 0, height = 0;
  };

  std::optional<Size> window;  // empty: full screen, unless the player chose otherwise
  Size size{1280, 720};        // of the screen without a window
  bool headless = false;
  bool sockets = false;  // a journey reaches its server like one that runs elsewhere
  std::string server;    // address of a server that is already running
  std::string journey, shots = "shots";
  std::string show, data, shot;
  std::string language;
};

/// Throws if the arguments are wrong, and says why.
Options ReadOptions(int count, char** arguments);
