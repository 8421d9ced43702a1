#pragma once

#include "localserver/poker_table.h"

// Messages to clients, in the form that they read.

int ActionCode(PokerAction action);
std::string NameOf(const Backend& backend, const PokerSeat& seat);

/// Returns a player or bot at the table. Only their own client gets their cards.
Json SeatToJson(const Backend& backend, const PokerTable& table, const PokerSeat& seat,
                bool isForOwner);
/// Returns the current state of the table for one player.
Json RoomToJson(const Backend& backend, PokerTable& table, int64_t userId, int seat);
Json TurnToJson(const PokerTable& table);
Json OpenCardsToJson(const PokerPlayerInfo& player);
/// Returns the result of a hand after the pots were paid. Cards that nobody has shown stay hidden.
Json DivisionToJson(const Backend& backend, const PokerTable& table, const PokerRefund& refund);
/// Returns {"index", "type", "mode"}, which both commands for player statuses use.
Json StatusToJson(int seat, std::string_view status, bool on);
