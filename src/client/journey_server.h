#pragma once

#include <memory>
#include <optional>
#include <string>

#include "localserver/inner_server.h"
#include "localserver/sockets.h"

/// The local server that a journey's client reaches. It outlives the client's restarts.
class JourneyServer {
 public:
  /// In this process; over sockets as one that runs elsewhere, which nothing can happen to.
  explicit JourneyServer(bool overSockets);

  std::unique_ptr<Http> MakeHttp();  // the way to it for a client that starts
  const std::string& address() const { return inner_.backend.address; }
  void Step(double seconds);

  /// What a script says after "server": a change of its state in JSON, "away", "back", "killed",
  /// or what happens to its next answer.
  void Change(const std::string& change);
  void Recover();  // all is well again

  /// What it keeps of a player; none when there is no such player.
  Json PlayerOf(int64_t userId) const;
  std::string Kept() const { return inner_.backend.Kept().Print(); }  // of all players
  bool isClientInformed() const { return inner_.isClientInformed; }
  int heartbeats() const { return inner_.heartbeats; }

 private:
  InnerServer inner_;
  std::optional<Sockets> sockets_;
};
