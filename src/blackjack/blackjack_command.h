#pragma once

#include <string_view>

#include "blackjack/blackjack_client_server_service_component.h"

struct Member;

/// A command of a blackjack room and how the table handles it.
struct BlackjackCommand {
  enum class Handling {
    Ignored,
    AtOnce,
    Queued,  // shown when everything before it has been shown
  };

  std::string_view name;  // case-sensitive
  Event<Json> BlackjackClientServerServiceComponent::* event;
  Handling handling = Handling::Ignored;
  const Member* operation = nullptr;  // of BlackjackController; receives the payload
};
