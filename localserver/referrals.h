#pragma once

#include "localserver/backend.h"

// Users who have entered a player's code. When such a user reaches certain levels, the player can
// claim a reward.

/// Returns the level that a bot has reached since a player brought it. It rises until the last
/// reward can be claimed. 0 if nobody brought the bot.
int ReferredBotLevel(const Backend& backend, int64_t userId);
/// Lets two bots enter the player's code after a while.
void ScheduleReferrals(Backend& backend, Player player);
