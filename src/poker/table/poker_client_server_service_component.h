#pragma once

#include "net/base_client_server_service_component.h"

/// The link to one poker room.
class PokerClientServerServiceComponent : public BaseClientServerServiceComponent {};
