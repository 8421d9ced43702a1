#include "localserver/world.h"

#include "engine/base/text.h"
#include "localserver/calls.h"
#include "localserver/files.h"

namespace {
const Json& World() {
  static const Json world = ReadServerJson("world.json");
  return world;
}

bool Holds(const Json& list, const Json& id) {
  for (const Json& one : list.items())
    if (one.As<int64_t>() == id.As<int64_t>()) return true;
  return false;
}

Json GetRegionData(Backend& backend, Json player, const Json& request) {
  const Json& world = World();
  static const std::string version = Md5(world["regionList"].Print());
  const bool current = request.Get("regionListVersionHash", "") == version;
  const Json states = backend.state()["locationStates"];
  return Json::Object({{"cmd", "GetRegionData"},
                       {"regionListVersionHash", version},
                       {"unlockedLocations", player["unlockedLocations"].Clone()},
                       {"locationStates", states ? states : world["locationStates"]},
                       {"regionList", current ? Json::List() : world["regionList"]}});
}

/// Their times count from the player's login, and what is over comes again.
Json GetBigWins(Backend& backend, Json player, const Json&) {
  constexpr int64_t every = 3 * 60 * 60;
  const Json set = backend.state()["bigwinEventList"];
  Json events = (set ? set : World()["bigwinEventList"]).Clone();
  for (Json event : events.items()) {
    int64_t start = event.Get<int64_t>("startTime") + player.Get<int64_t>("lastLoginTime");
    while (double(start + event.Get<int64_t>("duration")) <= backend.Now()) start += every;
    event.Add("startTime", start);
  }
  return Json::Object({{"cmd", "GetBigwinEventList"}, {"bigwinEventList", events}});
}

Json BuyUnlock(Backend&, Json player, const Json& request) {
  Json user = player["user"], unlocked = player["unlockedLocations"];
  const Json id = request["locationId"];
  const auto price = SaloonOf(id.As<int64_t>())["template"].Get<int64_t>("unlockPrice");
  if (!Holds(unlocked, id)) {
    const int64_t gold = user.Get<int64_t>("gold");
    if (price <= 0 || price != request.Get<int64_t>("unlockPrice") || gold < price)
      throw Refusal{"error_unlock"};
    user.Add("gold", gold - price);
    unlocked.Append(id.As<int64_t>());
  }
  return Json::Object({{"cmd", "BuyUnlock"}, {"unlockedLocations", unlocked.Clone()}});
}

/// A seat in the dearest cash game that the player's level and chips allow.
Json PlayNow(Backend& backend, Json player, const Json&) {
  player.Add("needsTutorial", false);
  const Json user = player["user"];
  Json best;
  for (const Json& saloon : Saloons()) {
    const Json& rules = saloon["template"];
    const auto buyIn = rules.Get<int64_t>("minBuyInValue");
    if (saloon.Get("type", "") == "CASHGAME_SALOON" &&
        rules.Get<int>("level") <= user.Get<int>("level") && buyIn <= user.Get<int64_t>("chips") &&
        (!best || buyIn > best["template"].Get<int64_t>("minBuyInValue")))
      best = saloon;
  }
  if (!best) throw Refusal{"error_no_seat"};
  return Json::Object(
      {{"cmd", "PlayNow"}, {"locationId", best["saloonId"]}, {"id", Next(backend, "lastGameId")}});
}

/// There are no tables yet, so nobody gets a seat; but who asks for one needs no tutorial.
Json PlayGame(Backend&, Json player, const Json&) {
  player.Add("needsTutorial", false);
  return Json::Object({{"cmd", "PlayPokerGame"}});
}

const ServerTable<CallEntry> worldCalls{
    {"v1.0/world/get-region-data.json", GetRegionData},
    {"v1.0/bigwin/get-bigwin-event-list.json", GetBigWins},
    {"v1.0/user/buy-unlock.json", BuyUnlock},
    {"v1.0/poker/play-now.json", PlayNow},
    {"v1.0/poker/play-game.json", PlayGame},
};
}  // namespace

const std::vector<Json>& Saloons() {
  static const std::vector<Json> saloons = [] {
    std::vector<Json> all;
    const auto add = [&](const Json& some) {
      all.insert(all.end(), some.items().begin(), some.items().end());
    };
    for (const Json& region : World()["regionList"].items()) {
      for (const Json& area : region["areas"].items()) add(area["areaLocations"]);
      add(region["regionLocations"]);
    }
    return all;
  }();
  return saloons;
}
Json SaloonOf(int64_t saloonId) {
  for (const Json& saloon : Saloons())
    if (saloon.Get<int64_t>("saloonId") == saloonId) return saloon;
  return {};
}
