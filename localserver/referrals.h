#pragma once

#include "localserver/backend.h"

// Whom a player has brought into the game, by his code. For each level that such a one reaches he
// has a reward to claim.

/// What somebody of the valley has reached since a player brought him: he rises until he has
/// brought all rewards. 0 when nobody did.
int LevelSinceBrought(const Backend& backend, int64_t userId);
/// Two newcomers who follow every player's code, after a while.
void SendNewcomers(Backend& backend, Json player);
