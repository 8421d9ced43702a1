#pragma once

#include "localserver/backend.h"

// Three-strike challenges: games for two, until twelve are won or three lost. Then a chest waits,
// the larger the more were won.
//
// Player: "challenge": {"identifier": "rookie", "wins": 1, "strikes": 0}, or {}

bool HasRunningChallenge(const Json& player);
void CountChallengeGame(Backend& backend, Json player, bool isWon);
