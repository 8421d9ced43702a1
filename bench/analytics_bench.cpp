// What an event costs with its default parameters, beside printing the same event as text.

#include <fmt/format.h>

#include "analytics/analytics_handler.h"
#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/network/http.h"
#include "engine/scene/world.h"
#include "measure.h"
#include "platform/local.h"

namespace {
constexpr double mostRatio = 3;
constexpr int events = 2000;

/// In microseconds.
template <class Function>
double TimeOf(Function&& function) {
  return MedianMilliseconds([&] {
           for (int i = 0; i < events; ++i) function();
         }) *
         1000 / events;
}
}  // namespace

int main() {
  Files::SetFolder("");
  Store::Reopen();
  World world;
  HandHttp http;
  AnalyticsHandler& handler = AnalyticsHandler::Instance();
  handler.Init({});
  const double told = TimeOf([&] { handler.DeltaUIEvent("OpenShop", "Click", "Chips", "Bar"); });
  const Json event = OfWorld<LocalEventAnalytics>().events.back().parameters;
  size_t length = 0;
  const double printed = TimeOf([&] { length += event.Print().size(); });
  if (length == 0) return 1;
  fmt::print("an event: {:.2f} us, printing it: {:.2f} us, ratio {:.2f} (at most {})\n", told,
             printed, told / printed, mostRatio);
  return told / printed > mostRatio;
}
