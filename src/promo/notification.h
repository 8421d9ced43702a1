#pragma once

#include <string>
#include <vector>

/// One message of the player's inbox.
struct Notification {
  std::string languageKeyTitle;
  std::vector<std::string> paramValues;  // of the title
};
