#include "client/journey_server.h"

#include "engine/base/parse.h"
#include "localserver/poker.h"

JourneyServer::JourneyServer(bool overSockets) {
  if (overSockets) sockets_.emplace(inner_.backend);
}

std::unique_ptr<Http> JourneyServer::MakeHttp() {
  if (sockets_) return std::make_unique<CurlHttp>();
  return inner_.MakeHttp();
}
void JourneyServer::Step(double seconds) {
  if (sockets_) sockets_->Step(seconds);
  else inner_.Step(seconds);
}

void JourneyServer::Change(const std::string& change) {
  if (const Json json = Json::Parse(change); json.IsObject()) {
    if (sockets_) sockets_->Use([&](Backend& backend) { backend.Change(json); });
    else inner_.backend.Change(json);
    return;
  }
  if (sockets_) throw std::runtime_error("over sockets only its state can be changed");
  const size_t blank = std::min(change.find(' '), change.size());
  const std::string what = change.substr(0, blank);
  const std::string number = change.substr(std::min(blank + 1, change.size()));
  InnerServer::AnswerFault& next = inner_.next;
  if (what == "late") Parse(number, next.late);
  else if (what == "odd") Parse(number, next.odd.emplace());
  else if (what == "garbled") Parse(number, inner_.wrongMessageSeed.emplace());
  else if (change == "lost") next.lost = true;
  else if (change == "cut") next.cut = true;
  else if (change == "killed") inner_.Kill();
  else if (change == "away" || change == "back") inner_.isAway = change == "away";
  else
    throw std::runtime_error(
        "a server is away, back, killed, lost, late 5, cut, odd 7, garbled 7 or JSON");
}
void JourneyServer::SetLatency(const Latency& latency) {
  if (sockets_) sockets_->SetLatency(latency);
  else inner_.line.SetLatency(latency);
}
void JourneyServer::Recover() {
  SetLatency({});
  inner_.isAway = false;
  inner_.next = {};
  inner_.wrongMessageSeed = {};
  inner_.backend.Change(Json::Object({{"answers", Json::Null()}}));
}

Json JourneyServer::PlayerOf(int64_t userId) const {
  for (const auto& [account, player] : inner_.backend.Kept()["players"].members())
    if (player.Get<int64_t>("userId") == userId) return player;
  return {};
}
Json JourneyServer::PokerRoomsOf(int64_t userId) {
  return ::PokerRoomsOf(inner_.backend, inner_.backend.PlayerOf(userId));
}
