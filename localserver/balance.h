#pragma once

#include "localserver/backend.h"

// Compares the balance that clients show, which heartbeats report, with the server's. The same
// difference twice in a row is logged as an error. Exempt are the tutorial, players at a table, and
// what TolerateDifference() announces.

enum class ToleranceEnd {
  Equal,  // until both agree: the client books a chest or a spin piece by piece
  Login,  // until the next login: the client can't know of the change, as when an answer got lost
};
/// Tolerates a difference between the two balances for a while.
void TolerateDifference(Backend& backend, const Player& player, ToleranceEnd end);
