#pragma once

#include <string>

#include "engine/data/json.h"

/// Reads assets/settings/<name>.json. If it is missing or damaged, logs an error and returns none.
Json ReadSettings(const std::string& name);
