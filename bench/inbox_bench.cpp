// Compares opening an inbox of 300 messages again to opening it for the first time.

#include <fmt/format.h>

#include <vector>

#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "engine/network/http.h"
#include "engine/scene/camera.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "measure.h"
#include "net/external_communicator.h"
#include "promo/notifications_controller.h"

int main() {
  constexpr int messages = 300;
  constexpr double maxReopeningRatio = 1.0 / 3;
  Files::SetFolder("");
  Store::Reopen();
  MemoryScreen memory(1280, 720);
  World world;
  FakeHttp http;
  NotificationsController::Instance();
  Json entries = Json::List();
  for (int id = 1; id <= messages; ++id)
    entries.Append(Json::Object({{"notificationId", id}, {"type", "gift"}, {"key", "Welcome"}}));
  ExternalCommunicator::Instance().OnSMFResponds(
      Json::Object({{"cmd", "GetNotifications"}, {"notifications", entries}}));

  Object& menu = Instantiate("popups/NotificationMenu", CreateRoot(Layer::TopBar).root.object(),
                             Start::Hidden);
  std::vector<double> times;
  for (int i = 0; i < 8; ++i) {
    times.push_back(Milliseconds([&] {
      menu.SetActive(true);
      world.Frame(1.0 / 60);
    }));
    menu.SetActive(false);
    world.Frame(1.0 / 60);
  }
  const double first = times.front();
  const double again = Median({times.begin() + 1, times.end()});
  fmt::print("inbox of {}: {:.1f} ms, again {:.1f} ms, {:.2f} of it (at most {:.2f})\n", messages,
             first, again, again / first, maxReopeningRatio);
  return again <= first * maxReopeningRatio ? 0 : 1;
}
