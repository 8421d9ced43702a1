// Compares recording an event with its default parameters to printing the same event as text.

#include <fmt/format.h>

#include "analytics/analytics_handler.h"
#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/network/http.h"
#include "engine/scene/world.h"
#include "measure.h"
#include "platform/local.h"

namespace {
constexpr double maxRatio = 3;
constexpr int rounds = 51, events = 500;

/// Returns the time of one call, in microseconds.
template <class Function>
double TimeOf(Function&& function) {
  const double all = Milliseconds([&] {
    for (int i = 0; i < events; ++i) function();
  });
  return all * 1000 / events;
}
}  // namespace

int main() {
  Files::SetFolder("");
  Store::Reopen();
  World world;
  FakeHttp http;
  AnalyticsHandler& handler = AnalyticsHandler::Instance();
  handler.Init({});
  const auto tell = [&] { handler.DeltaUIEvent("OpenShop", "Click", "Chips", "Bar"); };
  tell();
  const Json event = WorldSingleton<LocalEventAnalytics>().events.back().parameters;
  size_t length = 0;
  std::vector<double> told, printed, ratios;
  for (int i = 0; i < rounds; ++i) {
    told.push_back(TimeOf(tell));
    printed.push_back(TimeOf([&] { length += event.Print().size(); }));
    ratios.push_back(told.back() / printed.back());  // both measured at the same moment
  }
  if (length == 0) return 1;
  const double ratio = Median(ratios);
  fmt::print("an event: {:.2f} us, printing it: {:.2f} us, ratio {:.2f} (at most {})\n",
             Median(told), Median(printed), ratio, maxRatio);
  return ratio > maxRatio;
}
