// From the start of the process to the map, for a player who has played before, against a server
// that answers at once. What counts is the client's own share: not the time that its screens take
// for their movements.

#include <fmt/format.h>

#include <chrono>
#include <ctime>
#include <fstream>

#include "client/client.h"
#include "client/journey_server.h"
#include "core/launch.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/random.h"
#include "engine/store.h"

namespace {
constexpr double frameSeconds = 1.0 / 60;

double Now() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return double(now.tv_sec) + double(now.tv_nsec) / 1e9;
}
/// When the system started this process, on the same clock.
double ProcessStart() {
  std::ifstream stat("/proc/self/stat");
  std::string field;
  for (int i = 0; i < 22; ++i) stat >> field;
  return std::stod(field) / double(sysconf(_SC_CLK_TCK));
}
}  // namespace

int main() {
  Files::SetFolder("");
  Store::Reopen();
  Store::SetText("general", R"({"lastlogin":"guest"})");
  DeviceClock::SetByHand(1'700'000'000);
  const auto server = JourneyServer::Make(false);
  launch.server = server->address();
  launch.inWindow = true;
  MemoryScreen screen(1280, 720);
  Client client(screen, [&] { return server->MakeHttp(); });
  client.world.LoadScene("EntryScene");

  const double before = Now() - ProcessStart();
  double work = 0, late = 0;
  int frames = 0;
  std::string seen;
  while (frames < 1200) {
    server->Step(frameSeconds);
    const double start = Now();
    client.Frame(frameSeconds);
    const double took = Now() - start;
    work += took;
    late += std::max(took - frameSeconds, 0.0);
    if (took > 0.02) fmt::print("frame {} took {:.0f} ms\n", frames, took*1000);
    ++frames;
    for (const char* name : {"Button - Play", "Holder - Loader", "World Map"})
      if (client.world.FindObject(name) && seen.find(name) == seen.npos) { seen += name; fmt::print("{}: frame {} before {:.3f} work {:.3f} late {:.3f}\n", name, frames, before, work, late); }
    if (seen.find("World Map") != seen.npos && !client.world.FindObject("Holder - Loader")) break;
  }
  fmt::print("{} frames, before {:.3f} work {:.3f} late {:.3f}\n", frames, before, work, late);
}
