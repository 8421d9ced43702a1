#pragma once

#include "engine/network/realtime.h"

/// Creates a link over a non-blocking socket.
Shared<RealtimeLink> MakeTcpLink();
