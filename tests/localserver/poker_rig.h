#pragma once

#include <fmt/format.h>

#include <functional>
#include <map>
#include <set>

#include "localserver/backend_rig.h"
#include "localserver/files.h"
#include "localserver/poker.h"
#include "localserver/rooms.h"
#include "localserver/world.h"

/// Simulates the clients of players at poker tables.
struct PokerTest : BackendTest {
  struct RoomMessage {
    std::string command;
    Json payload;
  };
  struct Guest {
    Json master;
    int link = 0;
    std::string room;
    int seat = -1;
    std::vector<RoomMessage> told;  // messages received since the list was last cleared
  };
  std::map<std::string, Guest> guests;
  int links = 0;

  /// Logs in a player at the highest level, whose balance no reward for a new level can change.
  Guest& AddGuest(const std::string& name, int64_t chips = 1'000'000'000) {
    LogIn(name.c_str());
    Guest& guest = guests[name];
    guest.master = master;
    Json user = PlayerOf(guest).state["user"];
    user.Add("level", 100);
    user.Add("chips", chips);
    user.Add("nickname", name);
    user["looks"].Add("hatId", 89);
    return guest;
  }
  int64_t IdOf(const Guest& guest) { return guest.master["userId"].As<int64_t>(); }
  Player PlayerOf(const Guest& guest) { return backend.PlayerOf(IdOf(guest)); }
  int64_t Chips(const Guest& guest) { return PlayerOf(guest).chips(); }

  Json Call(Guest& guest, const std::string& call,
            std::vector<std::pair<std::string, Json>> fields) {
    master = guest.master;
    return Ask(call, std::move(fields)).at(0);
  }
  /// Asks for a seat in the saloon and enters its room. Returns false if there is no seat.
  bool Enter(Guest& guest, int64_t saloonId, int64_t buyIn, int privacy = 0) {
    return JoinRoom(guest, Call(guest, "poker/play-game.json",
                                {{"locationId", saloonId},
                                 {"buyin", buyIn},
                                 {"privacyLevel", privacy},
                                 {"ignoreGame", ""}}));
  }
  bool Return(Guest& guest) {
    return JoinRoom(guest, Call(guest, "poker/play-game.json", {{"id", guest.room}, {"buyin", 1}}));
  }
  bool JoinRoom(Guest& guest, const Json& answer) {
    if (answer.Get("cmd", "") != "PlayPokerGame") return false;
    guest.room = std::to_string(answer.Get<int64_t>("id"));
    guest.link = ++links;
    backend.Receive(guest.link, {.kind = Message::Kind::Login,
                                 .name = "Vavavevur",
                                 .parameters = Json::Object({{"userId", IdOf(guest)}})});
    backend.Receive(guest.link,
                    {.name = "joinRoom", .parameters = Json::Object({{"roomId", guest.room}})});
    return true;
  }
  void Request(const Guest& guest, const char* command,
               std::vector<std::pair<std::string, Json>> fields = {}) {
    Json parameters = Json::Object(std::move(fields));
    parameters.Add("userId", IdOf(guest));
    static const Json signs = RoomSigns();
    for (const auto& [name, sign] : signs.members()) parameters.Add(name, sign);
    backend.Receive(guest.link, {.name = command, .room = guest.room, .parameters = parameters});
  }
  void CloseLink(Guest& guest) { backend.Closed(std::exchange(guest.link, 0)); }
  /// Kills the server, and restarts it after so many seconds with what it has saved.
  void KillServer(double seconds) {
    Backend next(Json::Parse(backend.Kept().Print()));
    next.SetNow(backend.Now() + seconds);
    std::swap(backend, next);
    for (auto& [name, guest] : guests) guest.link = 0;
  }

  /// Delivers the messages that the server has sent. Like real clients, the guests answer those
  /// that let them enter the room and take a seat; they leave after the result of a tournament.
  void Deliver() {
    for (bool isMore = true; isMore;) {
      isMore = false;
      std::set<Guest*> done;
      for (const auto& [link, message] : backend.TakeSent()) {
        if (!message || message->kind != Message::Kind::Response) continue;
        for (auto& [name, guest] : guests) {
          if (guest.link != link || message->parameters.Get("sourceRoom", "") != guest.room)
            continue;
          const Json payload = Json::Parse(message->parameters.Get("jsonformat", ""));
          guest.told.push_back({message->name, payload});
          isMore = true;
          if (message->name == "onRoomJoined")
            Request(guest, "readyToSit", {{"autoTopoff", topsOff}});
          if (message->name == "initRoom") {
            guest.seat = payload.Get<int>("seatIndex");
            Request(guest, "requestSeat", {{"seatIndex", 0}});
          }
          if (message->name.ends_with("_results")) done.insert(&guest);
          if (onMessage) onMessage(guest, guest.told.back());
        }
      }
      for (Guest* guest : done) {
        Request(*guest, "requestLeaveCurrentGame");
        CloseLink(*guest);
      }
    }
  }
  void Seconds(double seconds, double step = 0.1) {
    for (; seconds > 0; seconds -= step) {
      backend.Step(std::min(step, seconds));
      Deliver();
    }
  }
  /// Lets time pass until the guest receives the command, and returns its payload; an empty one if
  /// so many seconds pass without it.
  Json WaitFor(Guest& guest, std::string_view command, double seconds = 60) {
    guest.told.clear();
    for (; seconds > 0; seconds -= 0.1) {
      Seconds(0.1);
      for (const RoomMessage& one : guest.told)
        if (one.command == command) return one.payload;
    }
    return {};
  }

  bool topsOff = false;
  std::function<void(Guest& guest, const RoomMessage& told)> onMessage;
};
