#pragma once

#include "localserver/backend.h"

// Free rewards: the bonus wheel, chests, the collect bonus, and chips and gold for videos and
// invitations. Odds and amounts are in seed/rewards.json. Journeys can set
//   {"nextPrizes": [50000]}                                   the prizes of the next spins
//   {"nextRewards": [{"type": "item", "value": 112}]}         the content of the next chest
//   {"bonusSpin": {"endTime": 0, "jackpotSpinProgress": 5}}   the free spin of all players
//   {"bonusCollect": {"endTime": 0}}                          their collect bonus

/// Adds what the player may collect to the game data.
void AddRewards(const Backend& backend, const Player& player, Json gameData);
