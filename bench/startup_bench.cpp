// Measures the time from the start of the process to the map, for a returning player and a server
// that answers immediately. Only the client's own share counts, without intended waits.

#include <fmt/format.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <fstream>

#include "client/client.h"
#include "core/launch.h"
#include "engine/base/device_clock.h"
#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/data/store.h"
#include "localserver/inner_server.h"

namespace {
constexpr double frameSeconds = 1.0 / 60;
// The loading bar fills, then the camera moves to the map.
constexpr double intendedWaitSeconds = 0.75 + 1.5;

double Now() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}
/// Returns when the system started this process, on the same clock.
double ProcessStart() {
  std::ifstream stat("/proc/self/stat");
  std::string field;
  for (int i = 0; i < 22; ++i) stat >> field;
  return std::stod(field) / double(sysconf(_SC_CLK_TCK));
}
}  // namespace

int main() {
  SetLogSink([](LogLevel, std::string_view) {});
  Files::SetFolder("");
  Store::Reopen();
  Store::SetInt("LanguageVersion", 1);
  Store::SetText("general", R"({"lastlogin":"guest"})");
  Store::WriteNow();
  DeviceClock::SetManually(1'700'000'000);
  InnerServer server;
  launch.server = server.backend.address;
  launch.inWindow = true;
  MemoryScreen screen(1280, 720);
  Client client(screen, [&] { return server.MakeHttp(); });
  client.world.LoadScene("EntryScene");

  double seconds = Now() - ProcessStart();
  const auto isAtMap = [&] {
    return client.world.FindObject("World Map") && !client.world.FindObject("Holder - Loader");
  };
  while (!isAtMap() && seconds < 60) {
    server.Step(frameSeconds);
    const double start = Now();
    client.Frame(frameSeconds);
    seconds += std::max(Now() - start, frameSeconds);  // a frame is never shown before its time
  }
  const double own = seconds - intendedWaitSeconds;
  fmt::print("the map is there after {:.2f} s, {:.2f} s of them the client's own\n", seconds, own);
  return own < 1 ? 0 : 1;
}
