#pragma once

#include "engine/network/realtime_link.h"

/// Creates a link over a non-blocking socket, through the system's proxy if that carries it.
Shared<RealtimeLink> MakeTcpLink();
