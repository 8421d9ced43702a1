#include "localserver/rooms.h"

#include <algorithm>

namespace {
std::vector<int> LinksIn(const Backend& backend, const std::string& room, int64_t userId = 0) {
  std::vector<int> found;
  for (const auto& [number, link] : backend.links())
    if ((userId == 0 || link.userId == userId) && std::ranges::count(link.rooms, room) > 0)
      found.push_back(number);
  return found;
}
}  // namespace

void Send(Backend& backend, const std::string& room, std::string_view command,
          const Json& payload) {
  Send(backend, room, 0, command, payload);
}
void Send(Backend& backend, const std::string& room, int64_t userId, std::string_view command,
          const Json& payload) {
  const std::vector<int> links = LinksIn(backend, room, userId);
  if (links.empty()) return;
  const Message message = RoomMessage(backend, room, command, payload);
  for (const int link : links) backend.Send(link, message);
}
Message RoomMessage(const Backend& backend, const std::string& room, std::string_view command,
                    const Json& payload) {
  const auto time = int64_t(backend.Now() * 1000);
  Json parameters =
      Json::Object({{"sourceRoom", room}, {"time", time}, {"jsonformat", payload.Print()}});
  if (command == "onRoomJoined") parameters.Add("serverTime", time);
  return {.kind = Message::Kind::Response,
          .name = std::string(command),
          .room = room,
          .parameters = parameters};
}

std::vector<int64_t> PlayersIn(const Backend& backend, const std::string& room) {
  std::vector<int64_t> players;
  for (const int link : LinksIn(backend, room)) {
    const int64_t userId = backend.links().at(link).userId;
    if (std::ranges::count(players, userId) == 0) players.push_back(userId);
  }
  return players;
}
bool IsIn(const Backend& backend, const std::string& room, int64_t userId) {
  return !LinksIn(backend, room, userId).empty();
}

void Enter(Backend& backend, const std::string& zone, int64_t userId, const std::string& room) {
  for (const int link : LinksIn(backend, zone, userId)) backend.Enter(link, room);
}
void RemoveFromRoom(Backend& backend, const std::string& room, int64_t userId) {
  for (const int link : LinksIn(backend, room, userId)) backend.RemoveFromRoom(link, room);
}
void Disconnect(Backend& backend, const std::string& room, int64_t userId, const std::string& why) {
  for (const int link : LinksIn(backend, room, userId)) {
    backend.Send(link, {.kind = Message::Kind::Closing, .text = why});
    backend.CloseLink(link);
  }
}
