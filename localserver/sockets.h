#pragma once

#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>

#include "localserver/backend.h"
#include "localserver/line.h"

/// Makes a backend reachable, on this machine only: HTTP on any free port, the real-time port on
/// the first free address from 127.0.0.1 to 127.0.0.254. Requests from web pages are refused,
/// because any page could otherwise act as the player.
class Sockets {
 public:
  /// Saves the players; returns whether it worked. Called after a change, before the answers and
  /// messages that depend on it are sent. After a failure it is called again with the next ones.
  using Save = std::function<bool(const Json& kept)>;
  /// Throws if no port is free.
  explicit Sockets(Backend& backend, Save save = {});
  ~Sockets();

  /// Advances the backend's time and exchanges messages. Waits for incoming ones, but not longer
  /// than `waitMilliseconds`.
  void Step(double seconds, int waitMilliseconds = 0);

  /// Delays answers and messages as a slow network does.
  void SetLatency(const Latency& latency);

  /// Gives exclusive access to the backend, because other threads answer the calls.
  void Use(const std::function<void(Backend&)>& function);

 private:
  struct Calls;
  struct Link;

  void SaveChanges();
  void Accept();
  void CloseLinksWithoutLogin(double seconds);
  void Read(int number, Link& link);
  void Write(Link& link);

  Backend& backend_;
  const Save save_;
  long saved_ = 0;      // Backend::changes() at the last save
  bool isKept_ = true;  // whether the last save worked
  std::mutex mutex_;
  std::condition_variable end_;  // notified at the end, so that delayed answers don't hold it up
  bool isEnding_ = false;
  Line line_;
  double now_ = 0;  // seconds since the start
  std::unique_ptr<Calls> calls_;
  int listener_ = -1;
  int lastLink_ = 0;
  std::map<int, Link> links_;
};
