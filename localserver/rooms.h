#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "localserver/calls.h"

// Real-time messages belong to a room: "4711" is a table, "7" a team. Room names are unique. A zone
// is also a room, named like the zone, with everybody who has logged in there. A table that deals a
// card to each player who asks for one:
//
//   namespace {
//   bool Ask(Backend& backend, Player player, const Message& message) {
//     if (message.name != "requestCard") return false;
//     const CardInfo card = ShuffledDeck(backend).front();
//     Send(backend, message.room, player.id(), "card", CardToJson(card));
//     Send(backend, message.room, "cardDealt");
//     return true;
//   }
//   const ServerTable<ZoneEntry> pokerZones{{.zone = "Vavavevur", .request = Ask}};
//   }  // namespace
//
// A refused call restores an older state, so keep only a player's id between two calls, never the
// Player. A refused room request isn't undone, so check everything before you change anything.

/// Handlers for the rooms of a zone: "Vavavevur", "Blackjackzone" or "SocialLayerZone". Several
/// files may add a row for the same zone.
struct ZoneEntry {
  std::string_view zone;
  /// Handles message.name in message.room, with message.parameters; returns false if it doesn't
  /// know the request. The sender and their presence in the room are already checked.
  bool (*request)(Backend& backend, Player player, const Message& message) = nullptr;
  /// Returns whether the player may enter. False leaves the request unanswered, a Refusal is sent.
  /// Without this handler everybody may enter.
  bool (*mayJoin)(Backend& backend, Player player, const std::string& room) = nullptr;
  /// Called when a player has entered, and again when they come back over a new link.
  void (*joined)(Backend& backend, Player player, const std::string& room) = nullptr;
  /// Called when the player's last link to the room is gone.
  void (*lost)(Backend& backend, Player player, const std::string& room) = nullptr;
  /// Gives a bot a free seat; returns false if the room has none or belongs to another feature.
  bool (*seat)(Backend& backend, const std::string& room, const User& bot) = nullptr;
};

/// Called in every step, 20 to 60 times a second. After the machine has slept, a single step covers
/// the whole time, so compare with backend.Now() to know what is due.
struct StepEntry {
  void (*step)(Backend& backend, double seconds);
};

/// Sends a message to everybody in a room, or to one player there. The payload is sent as text,
/// with the room and the time.
void Send(Backend& backend, const std::string& room, std::string_view command,
          const Json& payload = Json::Object());
void Send(Backend& backend, const std::string& room, int64_t userId, std::string_view command,
          const Json& payload = Json::Object());

/// Returns the message that Send() sends.
Message RoomMessage(const Backend& backend, const std::string& room, std::string_view command,
                    const Json& payload);

/// Returns the players who are connected to a room, each once.
std::vector<int64_t> PlayersIn(const Backend& backend, const std::string& room);
bool IsIn(const Backend& backend, const std::string& room, int64_t userId);

/// Brings a player of a zone into one of its rooms, or out of it, without a request of theirs.
void Enter(Backend& backend, const std::string& zone, int64_t userId, const std::string& room);
void RemoveFromRoom(Backend& backend, const std::string& room, int64_t userId);
/// Closes a player's links to a room. The client gets the reason, such as "idle".
void Disconnect(Backend& backend, const std::string& room, int64_t userId, const std::string& why);
