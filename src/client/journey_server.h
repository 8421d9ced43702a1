#pragma once

#include <memory>
#include <optional>
#include <string>

#include "localserver/inner_server.h"
#include "localserver/sockets.h"

/// The local server for the client of a journey. It keeps running when the client restarts.
class JourneyServer {
 public:
  /// Runs the server in this process. Over sockets, it is reached like one elsewhere, and only its
  /// state can be changed.
  explicit JourneyServer(bool overSockets);

  std::unique_ptr<Http> MakeHttp();  // connects a client that starts
  const std::string& address() const { return inner_.backend.address; }
  void Step(double seconds);

  /// Handles the text after "server" in a script: a change of its state in JSON, "away", "back",
  /// "killed", or what happens to its next answer.
  void Change(const std::string& change);
  void SetLatency(const Latency& latency);
  void Recover();  // ends everything that goes wrong on purpose
  /// Returns whether answers or messages are still on their way.
  bool IsLineBusy() const { return inner_.IsLineBusy(); }

  /// Returns what the server stores about a player; null if there is no such player.
  Json PlayerOf(int64_t userId) const;
  /// Returns the poker tables of a player; see localserver/poker.h.
  Json PokerRoomsOf(int64_t userId);
  std::string Kept() const { return inner_.backend.Kept().Print(); }  // about all players
  bool isClientInSync() const { return inner_.isClientInSync; }
  int heartbeats() const { return inner_.heartbeats; }

 private:
  InnerServer inner_;
  std::optional<Sockets> sockets_;
};
