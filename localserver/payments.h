#pragma once

#include "localserver/calls.h"

// What is sold for money, and the offers that are made to one player for a while. The packages lie
// in seed/shop.json, the offers in seed/offers.json. A journey makes one begin:
// server {"nextOffer": 5}.

/// The offer that runs for a player, as the client reads it; none when there is none. One may begin
/// now.
Json RunningOffer(Backend& backend, Json player);
