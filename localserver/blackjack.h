#pragma once

#include "localserver/backend.h"

/// Returns the blackjack table where the player has a bet in play, as the game data list it:
/// {"game_id": 4711, "location_uid": "r0l0"}. None without one.
Json BlackjackTableOf(const Player& player);
