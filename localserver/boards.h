#pragma once

#include <string>

#include "localserver/backend.h"

// Facts about the leaderboards for other features.

/// Returns the number of the leaderboards' current week.
int64_t BoardWeek(const Backend& backend);
/// Returns when a week ends, on the clock of Backend::Now().
double EndOfBoardWeek(const Backend& backend, int64_t week);
/// Returns the trophy for a place, counted from 0; "" without one.
std::string TrophyOf(size_t place);
