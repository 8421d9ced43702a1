#include "engine/base/device_clock.h"

#include <ctime>
#include <optional>

#include "engine/base/parse.h"

namespace {
double Read(clockid_t clock) {
  timespec now{};
  clock_gettime(clock, &now);
  return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}
/// Returns for how many seconds the system has been suspended since it booted.
double SleptInAll() { return Read(CLOCK_BOOTTIME) - Read(CLOCK_MONOTONIC); }

/// A clock that only SetManually and Advance change.
struct HandClock {
  double seconds;
  int utcOffset;
};
std::optional<HandClock> byHand;
double atFrame = Read(CLOCK_REALTIME);
double sleptAtFrame = SleptInAll();
}  // namespace

double DeviceClock::Seconds() { return byHand ? byHand->seconds : atFrame; }
double DeviceClock::Milliseconds() { return Seconds() * 1000; }
int DeviceClock::UtcOffset(double at) {
  if (byHand) return byHand->utcOffset;
  const auto moment = Saturated<time_t>(at);
  tm local{};
  return localtime_r(&moment, &local) ? int(local.tm_gmtoff) : 0;
}

void DeviceClock::SetManually(double seconds, int utcOffset) { byHand = {seconds, utcOffset}; }
void DeviceClock::FollowSystem() {
  byHand.reset();
  atFrame = Read(CLOCK_REALTIME);
  sleptAtFrame = SleptInAll();
}
void DeviceClock::Advance(double seconds) {
  if (byHand) byHand->seconds += seconds;
  else FollowSystem();
}
double DeviceClock::SleptSeconds() { return byHand ? 0 : SleptInAll() - sleptAtFrame; }
