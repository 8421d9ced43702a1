#pragma once

#include "engine/network/realtime_link.h"

/// Creates a link over a non-blocking socket.
Shared<RealtimeLink> MakeTcpLink();
