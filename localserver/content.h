#pragma once

#include <string>
#include <vector>

#include "localserver/backend.h"

/// Returns the mistakes in the promotions, coupons, sales and packages and in the list of closed
/// saloons, one line each. Otherwise they would only show when a player gets there. Throws if
/// world.json is invalid.
std::vector<std::string> FindContentMistakes(const Backend& backend);
