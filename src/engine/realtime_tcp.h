#pragma once

#include "engine/realtime.h"

/// A link over a socket that never blocks.
Shared<RealtimeLink> MakeTcpLink();
