#pragma once

#include <string>

#include "engine/data/json.h"

/// The file assets/settings/<name>.json. A missing or damaged one is an error line and gives none.
Json ReadSettings(const std::string& name);
