#include <fmt/format.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>

#include "engine/base/log.h"
#include "engine/data/files.h"
#include "localserver/sockets.h"

// Serves until its input ends. The first line of its output is its address; the players stay in
// the data folder.

namespace {
constexpr const char* file = "server.json";

Json ReadKept() {
  const auto text = Files::Read(file);
  const Json kept = Json::Parse(text.value_or(""));
  if (!text || kept.IsObject()) return kept;
  LogError("local server: its state was damaged; it starts anew and keeps the old file");
  Files::Write("server-damaged.json", *text);
  return {};
}
bool HasInputEnded() {
  pollfd input{STDIN_FILENO, POLLIN, 0};
  char bytes[256];
  return poll(&input, 1, 0) > 0 && read(STDIN_FILENO, bytes, sizeof bytes) <= 0;
}
}  // namespace

int main() {
  try {
    using Clock = std::chrono::system_clock;
    const auto now = [] {
      return std::chrono::duration<double>(Clock::now().time_since_epoch()).count();
    };
    Files::SetFolder(Files::HomeFolder());
    Backend backend(ReadKept());
    backend.SetNow(now());
    Sockets sockets(backend);
    fmt::print("{}\n", backend.address);
    std::fflush(stdout);

    long saved = 0;
    for (double last = now(); !HasInputEnded();) {
      const double time = now();
      sockets.Step(std::max(time - std::exchange(last, time), 0.0), 50);
      std::string state;
      sockets.Use([&](const Backend& used) {
        if (used.changes() != saved) state = used.Kept().Print();
        saved = used.changes();
      });
      if (!state.empty()) Files::Write(file, state);
    }
  } catch (const std::exception& fault) {
    LogError(fault.what());
    return 1;
  }
}
