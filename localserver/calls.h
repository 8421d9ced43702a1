#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "localserver/backend.h"

// A room of the server is one file that registers itself: no other file names it.
//
//   namespace {
//   Json BuyItem(Backend& backend, Json player, const Json& request) {
//     Json user = player["user"];  // shares the player's state: what is changed here is kept
//     const int64_t gold = user.Get<int64_t>("gold") - price;
//     if (gold < 0) throw Refusal{"error_gold"};
//     user.Add("gold", gold);
//     return Json::Object({{"cmd", "BuyItem"}, {"itemId", request["itemId"]}});
//   }
//   const ServerTable<CallEntry> calls{{"v1.0/item/buy-item.json", BuyItem}};
//   }  // namespace
//
// What it needs of the state lies in a file of its own, seed/shop.json, which is laid over
// seed.json: {"newPlayer": {"items": {"89": 1}}}. Players of earlier versions get what they lack
// of "newPlayer" at their next login. State that need not outlive the server is a type of the
// room's own, backend.Own<Tables>(): there may be several backends.

/// The rows of one kind, from all files.
template <class Row>
class ServerTable {
 public:
  ServerTable(std::initializer_list<Row> rows) { All().insert(All().end(), rows); }
  static std::vector<Row>& All() {
    static std::vector<Row> all;
    return all;
  }
};

/// A call that reads or changes the state; one that always answers the same is a file in replies/.
/// The player is none before the login. The answer gets the call's id from the backend.
struct CallEntry {
  std::string_view path;
  Json (*call)(Backend& backend, Json player, const Json& request);
  bool beforeLogin = false;
};
/// None when it is no call of this kind.
const CallEntry* FindCall(std::string_view path);

/// What happens in a zone of the real-time links: "Vavavevur", "Blackjackzone" or
/// "SocialLayerZone". Several files may have a row for the same one. They answer with
/// backend.Send, at once or later.
struct ZoneEntry {
  std::string_view zone;
  /// Says whether it knows the request. Logins, joined rooms and pings are the backend's.
  bool (*request)(Backend& backend, Json player, int link, const Message& message) = nullptr;
  /// Who may not enter gets no answer. Without it everybody may.
  bool (*mayJoin)(Backend& backend, Json player, const std::string& room) = nullptr;
  void (*joined)(Backend& backend, Json player, int link, const std::string& room) = nullptr;
  void (*closed)(Backend& backend, Json player, int link) = nullptr;  // it is still in its rooms
};

/// Called again and again as time passes, some 20 to 60 times a second.
struct StepEntry {
  void (*step)(Backend& backend, double seconds);
};

/// What a call or a request throws to refuse: the element "Error" of its answer, or a message of
/// that name.
struct Refusal {
  std::string languageKey;
  std::string action = "none";
};
Json ErrorElement(const Refusal& refusal);

/// Of the text before the member "checksum": without spaces, each character outside ASCII as "?".
std::string ChecksumOf(std::string_view data);

/// Counts up a number that is kept.
int64_t Next(Backend& backend, const char* name);
/// Adds what a state lacks, at any depth, and changes nothing that it has.
void AddMissing(Json state, const Json& from);
