#include "localserver/balance.h"

#include <fmt/format.h>

#include <map>
#include <optional>
#include <utility>

#include "engine/base/log.h"
#include "localserver/calls.h"
#include "localserver/payments.h"
#include "localserver/people.h"
#include "localserver/player.h"

namespace {
struct Difference {
  int64_t chips = 0, gold = 0;
  friend bool operator==(const Difference&, const Difference&) = default;
};
struct ClientBalance {
  std::string token;  // of the login that the rest belongs to
  int64_t call = 0;   // id of the last heartbeat
  std::optional<ToleranceEnd> toleratedUntil = {};
  std::optional<Difference> last = {};
};
struct Balances {
  std::map<int64_t, ClientBalance> of;  // by user id
};
ClientBalance& ClientBalanceOf(Backend& backend, const Player& player) {
  ClientBalance& clientBalance = backend.Own<Balances>().of[player.id()];
  if (clientBalance.token != player.token()) clientBalance = {player.token()};
  return clientBalance;
}

void Compare(Backend& backend, const Player& player, const Json& request) {
  ClientBalance& clientBalance = ClientBalanceOf(backend, player);
  const Json client = request["clientStats"];
  const auto call = request.Get<int64_t>("cmdId");
  if (!client || std::exchange(clientBalance.call, call) == call) return;  // a repeated request
  const Difference now{client.Get<int64_t>("chips") - player.chips(),
                       client.Get<int64_t>("gold") - player.gold()};
  if (now == Difference() && clientBalance.toleratedUntil == ToleranceEnd::Equal)
    clientBalance.toleratedUntil.reset();
  if (now == Difference() || clientBalance.toleratedUntil ||
      player.state.Get<bool>("needsTutorial") || !WhereIs(backend, player.id()).seats.empty())
    return clientBalance.last.reset();
  if (clientBalance.last == now) {
    LogError(
        fmt::format("local server: the client has {:+} chips and {:+} gold", now.chips, now.gold));
    clientBalance.toleratedUntil = ToleranceEnd::Equal;  // log it only once
  }
  clientBalance.last = now;
}

Json Heartbeat(Backend& backend, Player player, const Json& request) {
  Compare(backend, player, request);
  Json answer = Json::List({Json::Object({{"cmd", "Heartbeat"}})});
  if (request.Get<bool>("checkForOffer"))
    if (const Json offer = RunningOffer(backend, player))
      answer.Append(Json::Object({{"cmd", "CheckForOffers"}, {"offer", offer}}));
  return answer;
}
const ServerTable<CallEntry> heartbeats{{"v1.0/heartbeat/heartbeat.json", Heartbeat, Reads}};
}  // namespace

void TolerateDifference(Backend& backend, const Player& player, ToleranceEnd end) {
  ClientBalance& clientBalance = ClientBalanceOf(backend, player);
  if (clientBalance.toleratedUntil != ToleranceEnd::Login) clientBalance.toleratedUntil = end;
}
