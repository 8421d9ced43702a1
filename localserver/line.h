#pragma once

#include <random>
#include <vector>

#include "localserver/backend.h"

/// How long answers and messages take to reach the client, in seconds.
struct Latency {
  double min = 0, max = 0;
  double maxPause = 0;  // now and then, nothing arrives for up to this long
};

/// The line from the server to the client. Its delays are random, but the same in each run.
class Line {
 public:
  /// Applies to everything that is sent from now on. Throws if the values make no sense.
  void SetLatency(const Latency& latency);

  /// Sends an answer and returns when it arrives. Answers can overtake each other.
  double SendAnswer(double now);

  /// Sends messages of real-time links. Those of one link arrive in their order.
  void SendMessages(std::vector<Backend::Sent> messages, double now);
  /// Returns the messages that have arrived since the last call.
  std::vector<Backend::Sent> TakeArrived(double now);
  /// Returns whether an answer or a message is still on its way.
  bool IsBusy(double now) const { return now < lastArrival_; }

 private:
  struct Pending {
    double arrival;
    Backend::Sent sent;
  };

  Latency latency_;
  double pauseStart_ = 0, pauseEnd_ = 0;  // of the current or next pause
  double lastArrival_ = 0;                // of everything sent so far
  std::vector<Pending> pending_;          // in the order in which they were sent
  std::mt19937_64 random_;
};
