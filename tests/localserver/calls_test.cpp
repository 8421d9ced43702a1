#include "localserver/calls.h"

#include <fmt/format.h>

#include <set>

#include "rig/rig.h"

namespace {
struct Echoes {
  int link = 0;  // that waits for one
  std::string text;
};

// A room as the server has them.
bool Ask(Backend& backend, Json player, int link, const Message& message) {
  if (message.name == "break") throw std::runtime_error("broken");
  if (message.name != "say") return false;
  if (message.parameters.Get("text", "").empty()) throw Refusal{"error_empty"};
  player.Add("said", player.Get<int>("said") + 1);
  backend.Own<Echoes>() = {link, message.parameters.Get("text", "")};
  return true;
}
bool MayJoin(Backend&, Json player, const std::string& room) {
  return room == "of " + player["name"].As<std::string>();
}
void Joined(Backend& backend, Json, int link, const std::string& room) {
  backend.Send(link, {.kind = Message::Kind::PublicMessage, .room = room, .text = "welcome"});
}
void Closed(Backend& backend, Json, int link) {
  if (backend.Own<Echoes>().link == link) backend.Own<Echoes>() = {};
}
void Step(Backend& backend, double) {
  const Echoes echoes = std::exchange(backend.Own<Echoes>(), {});
  if (echoes.link == 0) return;
  backend.Send(echoes.link, {.kind = Message::Kind::PublicMessage, .text = echoes.text});
}
const ServerTable<ZoneEntry> zones{{.zone = "SocialLayerZone",
                                    .request = Ask,
                                    .mayJoin = MayJoin,
                                    .joined = Joined,
                                    .closed = Closed}};
const ServerTable<StepEntry> steps{{Step}};
}  // namespace

TEST(ServerCalls, NoneIsAnsweredByTwoRooms) {
  std::set<std::string_view> paths;
  for (const CallEntry& entry : ServerTable<CallEntry>::All())
    EXPECT_TRUE(paths.insert(entry.path).second) << entry.path;
  EXPECT_FALSE(paths.empty());
}

TEST(ServerRooms, HearOfTheirZoneAndOfTime) {
  Rig rig;
  Backend backend(Json::Parse(R"({"players":{"a":{"userId":7,"name":"Ann"}}})"));
  Backend other;
  const auto told = [&] {
    std::string all;
    for (const auto& sent : backend.TakeSent())
      all += fmt::format("{}:{}{} ", sent.link, sent.message->text, sent.message->name);
    return all;
  };
  const auto say = [&](int link, const char* name, const char* text) {
    backend.Receive(link, {.name = name, .parameters = Json::Object({{"text", text}})});
  };
  for (const int link : {1, 2})
    backend.Receive(link, {.kind = Message::Kind::Login,
                           .name = link == 1 ? "SocialLayerZone" : "Blackjackzone",
                           .parameters = Json::Object({{"userId", 7}})});
  EXPECT_EQ(told(), "1: 2: ");

  for (const char* room : {"of Bob", "of Ann"})
    backend.Receive(1, {.name = "joinRoom", .parameters = Json::Object({{"roomId", room}})});
  EXPECT_EQ(told(), "1: 1:welcome ");
  EXPECT_EQ(backend.links().at(1).rooms, std::vector<std::string>{"of Ann"});

  const long before = backend.changes();
  say(1, "say", "hello");
  EXPECT_GT(backend.changes(), before) << "what a message changes is saved";
  EXPECT_EQ(backend.Kept()["players"]["a"]["said"].As<int>(), 1);
  other.Step(0.1);  // has rooms of its own
  backend.Step(0.1);
  EXPECT_EQ(told(), "1:hello ");

  say(1, "say", "");
  EXPECT_EQ(told(), "1:Error ");
  say(1, "break", "");
  say(1, "sing", "");
  say(2, "say", "hello");  // in another zone
  rig.ExpectErrors({"break: broken", "unknown request sing", "unknown request say"});

  say(1, "say", "bye");
  backend.Closed(1);
  backend.Step(0.1);
  EXPECT_EQ(told(), "");
}
