#pragma once

#include "localserver/backend.h"

// Poker, for the other rooms of the server. Its own files begin at poker_table.h.

/// Opens a table, also with somebody of the valley who waits there. `play-game` leads to it by its
/// room; if nobody comes, it closes after a minute. A private one waits as long as its
/// invitation holds, and for nobody else.
std::string OpenPokerTable(Backend& backend, int64_t saloonId, int64_t personId = 0,
                           bool isPrivate = false);

/// Which seat of a table is his; -1 when he has none there.
int SeatIndexOf(Backend& backend, const std::string& room, int64_t userId);

/// What lies on tables that are no longer open, because the server was ended, goes back to him.
void PayBackStacks(Backend& backend, Json player);
/// The tables at which he sits, as a login tells them: [{"game_id": 4711, "location_uid":
/// "r0a1l0"}]. He is on his way back to them, so the time for which his seats are kept begins anew.
Json PokerTablesOf(Backend& backend, const Json& player);
