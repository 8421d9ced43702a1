// What an event costs with its default parameters, beside printing the same event as text.

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <vector>

#include "analytics/analytics_handler.h"
#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/network/http.h"
#include "engine/scene/world.h"
#include "platform/local.h"

namespace {
constexpr double mostRatio = 3;
constexpr int events = 2000;

/// Of 20 runs, in microseconds an event.
template <class Function>
double Median(Function&& function) {
  std::vector<double> times;
  for (int run = 0; run < 20; ++run) {
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < events; ++i) function();
    const std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
    times.push_back(time.count() / events);
  }
  std::ranges::nth_element(times, times.begin() + 10);
  return times[10];
}
}  // namespace

int main() {
  Files::SetFolder("");
  Store::Reopen();
  World world;
  HandHttp http;
  AnalyticsHandler& handler = AnalyticsHandler::Instance();
  handler.Init({});
  const double told = Median([&] { handler.DeltaUIEvent("OpenShop", "Click", "Chips", "Bar"); });
  const Json event = OfWorld<LocalEventAnalytics>().events.back().parameters;
  size_t length = 0;
  const double printed = Median([&] { length += event.Print().size(); });
  if (length == 0) return 1;
  fmt::print("an event: {:.2f} us, printing it: {:.2f} us, ratio {:.2f} (at most {})\n", told,
             printed, told / printed, mostRatio);
  return told / printed > mostRatio;
}
