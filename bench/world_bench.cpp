// What it costs to build the maps of a large world, and to drag through them, drawing not counted.

#include <fmt/format.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <string>
#include <vector>

#include "engine/camera.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "engine/input.h"
#include "engine/store.h"
#include "engine/template.h"
#include "engine/widget.h"
#include "engine/world.h"
#include "net/user_game_info.h"
#include "world/player_navigation_controller.h"
#include "world/world_map_component.h"

namespace {
double Milliseconds(const std::function<void()>& work) {
  const auto start = std::chrono::steady_clock::now();
  work();
  return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start)
      .count();
}

/// Tells a measured time and whether it keeps to its limit.
bool Report(const std::string& what, double took, double limit) {
  fmt::print("{:58} {:7.2f} ms  (at most {} ms)\n", what, took, limit);
  return took <= limit;
}

/// The median of the frames in which a pointer drags a map to and fro.
double DragFrame(World& world) {
  std::vector<double> frames;
  Input::Instance().PointerDown(0, {960, 60});
  for (int i = 0; i < 300; ++i) {
    const int way = i % 120;
    Input::Instance().PointerMove(0, {960 - 12 * std::min(way, 120 - way), 60});
    frames.push_back(Milliseconds([&] { world.Frame(1.0 / 60); }));
  }
  std::ranges::nth_element(frames, frames.begin() + 150);
  return frames[150];
}

/// Regions of ten areas, with three saloons in each.
std::string WorldOf(int regions) {
  std::string all;
  for (int region = 0; region < regions; ++region) {
    std::string areas, places;
    for (int area = 0; area < 10; ++area) {
      const std::string uid = fmt::format("bench{}a{}", region, area);
      std::string saloons;
      for (int saloon = 0; saloon < 3; ++saloon)
        saloons += fmt::format(
            R"({}{{"uid":"{}l{}","saloonId":{},"index":0,"name":"","languageKeyName":"","type":"CASHGAME_SALOON","template":{{"level":{},"minBuyInValue":{},"maxBuyInValue":{}}}}})",
            saloon ? "," : "", uid, saloon, region * 100 + area * 10 + saloon, area + 1,
            200 * (area + 1), 9000 * (area + 1));
      areas += fmt::format(
          R"({}{{"uid":"{}","areaId":1,"level":1,"languageKeyName":"area_r0a1","areaLocations":[{}]}})",
          area ? "," : "", uid, saloons);
      places += fmt::format(
          "<map_place x='{}' y='{}' picture='flats' width='288' height='186'>"
          "<WorldMapRegionAreaComponent uid='{}'/></map_place>",
          180 + 360 * (area / 2), area % 2 ? 120 : -190, uid);
    }
    SetTemplate(fmt::format("templates/bench{}", region),
                fmt::format("<object><WorldMapRegionComponent uid='bench{}'/>"
                            "<object name='Background' w='1920' h='1080'/>{}</object>",
                            region, places));
    all += fmt::format(R"({}{{"uid":"bench{}","index":0,"name":"","areas":[{}]}})",
                       region ? "," : "", region, areas);
  }
  return R"({"regionList":[)" + all + "]}";
}

bool MeasureWorldMap() {
  World world;
  auto& navigation = PlayerNavigationController::Instance();
  UserGameInfo::Instance().SetLevel(5);
  navigation.SetData(MakeShared<NavData>(Json::Parse(WorldOf(20))));
  auto& map = CreateRoot(11).panel.object().AddObject("World Map").Add<WorldMapComponent>();
  for (int region = 0; region < 20; ++region)
    map.regionComponentResourceObjects.push_back(fmt::format("bench{}", region));
  map.maxRight = -960;
  map.object().pose.position.x = -960;
  const double built = Milliseconds([&] {
    map.Init();
    world.Frame(1.0 / 60);
  });
  map.EnableScroll();
  for (int i = 0; i < 60; ++i) world.Frame(1.0 / 60);
  const bool quick = Report("a world map of 200 areas, built", built, 100);
  return Report("dragging it, a frame", DragFrame(world), 4) && quick;
}
}  // namespace

int main() {
  Files::SetFolder("");
  Store::Reopen();
  DeviceClock::SetByHand(1'700'000'000);
  return MeasureWorldMap() ? 0 : 1;
}
