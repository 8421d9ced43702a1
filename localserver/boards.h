#pragma once

#include <string>

#include "localserver/backend.h"

// What the leaderboards share with the rooms that have one of their own.

/// The week that the boards count, and its end in the server's own time.
int64_t BoardWeek(const Backend& backend);
double EndOfBoardWeek(const Backend& backend, int64_t week);
/// What a place brings, from 0 on; "" for most of them.
std::string TrophyOf(size_t place);
