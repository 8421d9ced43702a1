#pragma once

#include <string>

#include "engine/scene/value.h"

/// A row of the context menu.
struct ContextMenuOption {
  std::string optionName;        // identifies the row; also its text if there is no other
  std::string languageKey = {};  // key of its text
  Value data = {};               // returned to the caller with the choice
  std::string text = {};         // replaces the key's text; may take several lines
};
