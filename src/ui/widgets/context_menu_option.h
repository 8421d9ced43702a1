#pragma once

#include <string>

#include "engine/scene/value.h"

/// One line of the context menu.
struct ContextMenuOption {
  std::string optionName;        // which one it is; also its text when it has no key
  std::string languageKey = {};  // of its text
  Value data = {};               // the caller's, handed back with the choice
  std::string text = {};         // in place of the key's, on as many lines as it takes
};
