#pragma once

#include <memory>
#include <string>

#include "engine/data/json.h"
#include "engine/network/http.h"

/// The local server that a journey's client reaches. It outlives the client's restarts.
class JourneyServer {
 public:
  /// In this process without sockets, its answers come in a later frame; or as one that runs
  /// elsewhere.
  static std::unique_ptr<JourneyServer> Make(bool sockets);
  virtual ~JourneyServer() = default;

  /// The way to it for a client that starts; makes the client's real-time links reach it, too.
  virtual std::unique_ptr<Http> MakeHttp() = 0;
  virtual std::string address() const = 0;

  virtual void Step(double seconds) = 0;
  virtual void Change(const Json& change) = 0;
  virtual void SetAway(bool away) = 0;  // it answers nothing meanwhile
};
