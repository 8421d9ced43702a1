#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <string>

#include "localserver/backend.h"

/// Puts sockets before a backend, on this machine only: calls and files on any free port, the
/// real-time port at the first free address from 127.0.0.1 to 127.0.0.254.
class Sockets {
 public:
  /// Throws when there is no free port.
  explicit Sockets(Backend& backend);
  ~Sockets();

  /// Lets time pass for the backend and hands over messages; waits for them for so long at most.
  void Step(double seconds, int waitMilliseconds = 0);
  /// Calls are answered in threads of their own: whoever else uses the backend does it in here.
  void Use(const std::function<void(Backend&)>& function);

 private:
  struct Calls;
  struct Link;

  void Accept();
  void Read(int number, Link& link);
  void Write(Link& link);

  Backend& backend_;
  std::mutex mutex_;
  std::unique_ptr<Calls> calls_;
  int listener_ = -1;
  int lastLink_ = 0;
  std::map<int, Link> links_;
};
