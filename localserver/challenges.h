#pragma once

#include "engine/base/random.h"
#include "localserver/backend.h"

// Three-strike challenges: games against one opponent until the player has won twelve or lost
// three. The more they have won, the larger the chest at the end.
//
// In the player's state: "challenge": {"identifier": "rookie", "wins": 1, "strikes": 0}, or
// {"claimed": [rewards]} after the chest was opened

bool HasRunningChallenge(const Player& player);
void CountChallengeGame(Backend& backend, Player player, bool isWon);
/// Returns the points for a random share of the challenges that a bot has finished. For the same
/// random numbers, a larger share contains a smaller one.
int64_t ChallengePoints(const User& bot, RandomSource random, double share);
/// Returns the percentage of the opponent's moves that are made without thinking, which falls with
/// each win.
int CarelessMovePercent(const Player& player);
