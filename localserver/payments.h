#pragma once

#include "localserver/calls.h"

// Purchases for real money, and the offers that a player gets for a limited time. The packages are
// in seed/shop.json, the offers in seed/offers.json. A journey starts an offer with the step server
// {"nextOffer": 5}.

/// Returns the player's current offer as the client reads it, or none. This call may start a new
/// one.
Json RunningOffer(Backend& backend, Player player);
