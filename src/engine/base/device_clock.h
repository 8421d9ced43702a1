#pragma once

/// The device's wall clock. It stands still within a frame; World::Frame advances it. World has the
/// clocks of the game itself.
namespace DeviceClock {
double Seconds();  // since 1970 UTC, with fraction
double Milliseconds();
/// Returns the local time's offset from UTC in seconds, positive to the east. It includes daylight
/// saving time, which depends on the moment.
int UtcOffset(double at = Seconds());

/// Stops following the system's clock: from now on only Advance moves this one.
void SetManually(double seconds, int utcOffset = 0);
void FollowSystem();

/// Called once in each frame: adds the seconds to a clock set by hand, otherwise reads the
/// system's.
void Advance(double seconds);
double SleptSeconds();  // how many seconds the system has slept since Advance
}  // namespace DeviceClock
