#pragma once

#include "localserver/backend.h"

// Three-strike challenges: games for two, until twelve are won or three lost. Then a chest waits,
// the larger the more were won.
//
// Player: "challenge": {"identifier": "rookie", "wins": 1, "strikes": 0}, or {"claimed": [rewards]}

bool HasRunningChallenge(const Json& player);
void CountChallengeGame(Backend& backend, Json player, bool isWon);
/// Of a hundred moves, how many his opponent makes without thinking: the fewer the more he has won.
int CarelessMoves(const Json& player);
