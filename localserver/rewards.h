#pragma once

#include "localserver/backend.h"

// What the game gives: the bonus wheel, chests, the collect bonus, and chips and gold for films and
// invitations. Odds and amounts lie in seed/rewards.json. A journey lays
//   {"nextPrizes": [50000]}                                   what the next spins win
//   {"nextRewards": [{"type": "item", "value": 112}]}         what the next chest holds
//   {"bonusSpin": {"endTime": 0, "jackpotSpinProgress": 5}}   the free spin of every player
//   {"bonusCollect": {"endTime": 0}}                          his collect bonus

/// The part of the game data that tells what the player may collect.
void AddRewards(const Backend& backend, const Json& player, Json gameData);
