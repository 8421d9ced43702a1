#pragma once

#include "engine/network/realtime.h"

/// A link over a socket that never blocks.
Shared<RealtimeLink> MakeTcpLink();
