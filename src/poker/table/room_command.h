#pragma once

#include <string_view>

#include "poker/table/poker_client_server_service_component.h"

struct Member;

/// A command that a poker room sends, and how the table handles it.
struct RoomCommand {
  enum class Handling {
    Ignored,
    AtOnce,
    AtOnceInRoom,     // dropped before "initRoom"
    Queued,           // shown after all earlier queued events; dropped before "initRoom"
    QueuedImportant,  // like Queued; the game speeds up when one waits behind another
  };

  std::string_view name;  // case-sensitive
  Event<Json> PokerClientServerServiceComponent::* event;
  Handling handling = Handling::Ignored;
  const Member* operation = nullptr;  // of PokerController; gets the payload
};
