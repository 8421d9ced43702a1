#include "localserver/line.h"

#include <algorithm>
#include <stdexcept>

namespace {
constexpr double maxDelay = 60;
constexpr double minBetweenPauses = 5, maxBetweenPauses = 60;
}  // namespace

void Line::SetLatency(const Latency& latency) {
  const auto [min, max, maxPause] = latency;
  if (!(0 <= min && min <= max && max <= maxDelay && 0 <= maxPause && maxPause <= maxDelay))
    throw std::runtime_error("a latency is a range such as 0.3 2, with at most 60 seconds");
  latency_ = latency;
  pauseStart_ = pauseEnd_ = 0;
}

double Line::SendAnswer(double now) {
  const auto random = [&](double min, double max) {
    return std::uniform_real_distribution(min, max)(random_);
  };
  if (latency_.maxPause > 0 && pauseEnd_ <= now) {
    // It begins after everything sent so far has arrived.
    pauseStart_ = now + latency_.max + random(minBetweenPauses, maxBetweenPauses);
    pauseEnd_ = pauseStart_ + random(0, latency_.maxPause);
  }
  double arrival = now + random(latency_.min, latency_.max);
  if (arrival >= pauseStart_) arrival = std::max(arrival, pauseEnd_);
  lastArrival_ = std::max(lastArrival_, arrival);
  return arrival;
}

void Line::SendMessages(std::vector<Backend::Sent> messages, double now) {
  for (Backend::Sent& sent : messages) {
    double arrival = SendAnswer(now);
    for (const Pending& earlier : pending_)
      if (earlier.sent.link == sent.link) arrival = std::max(arrival, earlier.arrival);
    pending_.push_back({arrival, std::move(sent)});
  }
}

std::vector<Backend::Sent> Line::TakeArrived(double now) {
  std::vector<Backend::Sent> arrived;
  std::erase_if(pending_, [&](Pending& one) {
    if (one.arrival > now) return false;
    arrived.push_back(std::move(one.sent));
    return true;
  });
  return arrived;
}
