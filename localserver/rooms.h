#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "localserver/calls.h"

// What is played and said over real-time links happens in rooms: "4711" is a table, "7" a team. No
// two rooms have the same name. A zone is a room of its own name, in which all are who have logged
// in there. A table that deals a card to each who asks:
//
//   namespace {
//   bool Ask(Backend& backend, Json player, const Message& message) {
//     if (message.name != "requestCard") return false;
//     const Card card = ShuffledDeck(backend).front();
//     Send(backend, message.room, player.Get<int64_t>("userId"), "card", card.ToJson());
//     Send(backend, message.room, "cardDealt");
//     return true;
//   }
//   const ServerTable<ZoneEntry> pokerZones{{.zone = "Vavavevur", .request = Ask}};
//   }  // namespace
//
// Between two calls a room keeps a player's id, never his state: a call that is refused puts back
// the one before it. What a request changes isn't put back: it looks first, then changes.

/// What happens in the rooms of a zone: "Vavavevur", "Blackjackzone" or "SocialLayerZone". Several
/// files may have a row for the same one.
struct ZoneEntry {
  std::string_view zone;
  /// Says whether it knows the request: message.name, in message.room, with message.parameters.
  /// That it comes from this player, and from inside the room, is seen to.
  bool (*request)(Backend& backend, Json player, const Message& message) = nullptr;
  /// Who may not enter gets no answer, or the Refusal that it throws. Without it everybody may.
  bool (*mayJoin)(Backend& backend, Json player, const std::string& room) = nullptr;
  /// Also when he comes back over a new link.
  void (*joined)(Backend& backend, Json player, const std::string& room) = nullptr;
  /// He is reached no longer: his last link is gone.
  void (*lost)(Backend& backend, Json player, const std::string& room) = nullptr;
  /// Gives somebody of the valley a free seat; false when the room is another's or has none.
  bool (*seat)(Backend& backend, const std::string& room, const Json& person) = nullptr;
};

/// Called again and again as time passes, some 20 to 60 times a second. After the machine has
/// slept, one step takes as long as that: what is due is known by backend.Now().
struct StepEntry {
  void (*step)(Backend& backend, double seconds);
};

/// A message to all in a room, or to one player there: its payload as text, with the room and the
/// time.
void Send(Backend& backend, const std::string& room, std::string_view command,
          const Json& payload = Json::Object());
void Send(Backend& backend, const std::string& room, int64_t userId, std::string_view command,
          const Json& payload = Json::Object());

/// What Send sends.
Message RoomMessage(const Backend& backend, const std::string& room, std::string_view command,
                    const Json& payload);

/// The players whom a room reaches, each once.
std::vector<int64_t> PlayersIn(const Backend& backend, const std::string& room);
bool IsIn(const Backend& backend, const std::string& room, int64_t userId);

/// Brings a player who is in a zone into one of its rooms, or takes him out again, without being
/// asked.
void Enter(Backend& backend, const std::string& zone, int64_t userId, const std::string& room);
void TakeOut(Backend& backend, const std::string& room, int64_t userId);
/// Ends his links to a room; the client is told why, such as "idle".
void CutOff(Backend& backend, const std::string& room, int64_t userId, const std::string& why);
