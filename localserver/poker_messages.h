#pragma once

#include "localserver/poker_table.h"

// What clients are sent, as they read it.

Json CardsToJson(const std::vector<CardInfo>& cards);
int ActionCode(PokerAction action);
std::string NameOf(const Backend& backend, const PokerSeat& seat);

/// Somebody who sits at the table. His cards are for himself only.
Json SeatToJson(const Backend& backend, const PokerTable& table, const PokerSeat& seat,
                bool isForHimself);
/// The table as it stands, for one player.
Json RoomToJson(const Backend& backend, PokerTable& table, int64_t userId, int seat);
Json TurnToJson(const PokerTable& table);
/// Once the pots are divided. A hand that nobody has shown stays covered.
Json DivisionToJson(const Backend& backend, const PokerTable& table, const PokerRefund& refund);
/// {"index", "type", "mode"}, as both commands for the statuses of players have it.
Json StatusToJson(int seat, std::string_view status, bool on);
