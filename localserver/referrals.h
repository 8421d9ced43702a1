#pragma once

#include "localserver/backend.h"

// Whom a player has brought into the game, by his code. For each level that such a one reaches he
// has a reward to claim.

/// Two newcomers who follow every player's code, after a while.
void SendNewcomers(Backend& backend, Json player);
