#pragma once

#include "localserver/backend.h"

/// The blackjack table on which a stake of his lies, as a login tells it: {"game_id": 4711,
/// "location_uid": "r0l0"}. None when there is none.
Json BlackjackTableOf(const Json& player);
