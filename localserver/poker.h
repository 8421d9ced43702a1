#pragma once

#include "localserver/backend.h"
#include "localserver/people.h"

// Poker, for the server's other features. Its own code begins at poker_table.h.

/// Opens a table, optionally with a bot that waits there, and returns its room, which `play-game`
/// takes as "id". The table closes after a minute if nobody comes. A private one is for the invited
/// player only and stays open as long as the invitation is valid.
std::string OpenPokerTable(Backend& backend, int64_t saloonId, int64_t botId = 0,
                           bool isPrivate = false);
/// Starts the minute again after which an empty table closes, because a player is coming.
void KeepPokerTable(Backend& backend, const std::string& room);

/// Returns the seat that a table keeps for a player who is on the way there; without a room if
/// there is none.
TableSeat KeptSeatOf(Backend& backend, const std::string& room, int64_t userId);

/// Returns whether friends can follow a user to their seat: not to a blackjack table, an event, a
/// challenge, a tournament that has begun or a full table where no other bot could make room.
bool IsOpenToFriends(Backend& backend, int64_t userId, const TableSeat& seat);
/// Lets a bot leave a full table for another one that was invited: at once if one isn't in the
/// hand, or after it. Friends and team members of players stay. Returns false if no bot can leave.
bool MakeRoomForBot(Backend& backend, const std::string& room);

/// Returns the largest buy-in at a table. At a Spin&Play, the first player has chosen it for all.
int64_t MaxBuyInOf(Backend& backend, const TableSeat& seat);

/// Returns the user's seat at a table; -1 without one.
int SeatIndexOf(Backend& backend, const std::string& room, int64_t userId);

/// Removes a player who is about to be merged into another one from all tables.
void LeavePokerTables(Backend& backend, int64_t userId);

/// Refunds the player's chips on tables that no longer exist, because the server was ended.
void PayBackStacks(Backend& backend, Player player);
/// Returns the tables where the player has a seat, as the game data list them: [{"game_id": 4711,
/// "location_uid": "r0a1l0"}]. The player is on the way back to them, so the time for which the
/// seats are kept starts again.
Json PokerTablesOf(Backend& backend, const Player& player);
/// Returns the tables where the player has a seat and is connected, by room. Each is described as
/// to a client that enters the room.
Json PokerRoomsOf(Backend& backend, const Player& player);
