#pragma once

#include "localserver/backend.h"

// Coupons, and what the server sends unrequested in the course of an evening. An evening is a day
// on which the player plays; it begins with the day's first login. seed/promotions.json lists what
// comes on the player's first, second and further days, and how many seconds after that login.

/// Called at each login. Begins a new evening if the last one began at least 18 hours ago, so that
/// midnight doesn't end it while the player plays.
void BeginEvening(const Backend& backend, Player player);
/// Returns whether something that was saved with its "day" belongs to the current evening.
bool IsFromThisEvening(const Player& player, const Json& saved);
/// Adds promotions and the player's notification settings to the game data.
void AddPromotions(Backend& backend, Player player, Json gameData);
