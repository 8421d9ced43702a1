#pragma once

/// The device's clock. It stands still within a frame, and World::Frame moves it on.
/// The clocks of the game itself are those of the World.
namespace DeviceClock {
double Seconds();  // since 1970 UTC, with fraction
double Milliseconds();
/// In seconds, positive to the east. With summer time, which another moment may not have.
int UtcOffset(double at = Seconds());

/// From now on it moves with the frames only.
void SetByHand(double seconds, int utcOffset = 0);
void FollowSystem();

void Advance(double seconds);  // by hand, else to the present moment
double Slept();                // how long the system has slept since it was advanced
}  // namespace DeviceClock
