// Measures building the maps of a large world, dragging through them, and drawing them without a
// graphics card.

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "engine/base/device_clock.h"
#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "engine/input/input.h"
#include "engine/scene/camera.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "measure.h"
#include "net/user_game_info.h"
#include "world/player_navigation_controller.h"
#include "world/world_map_component.h"

namespace {

/// Prints a measured time; returns whether it keeps to its limit.
bool Report(const std::string& what, double took, double limit) {
  fmt::print("{:58} {:7.2f} ms  (at most {} ms)\n", what, took, limit);
  return took <= limit;
}

/// Measures the frames in which a pointer drags a map back and forth. Returns whether the time
/// without drawing keeps to its limit.
bool MeasureDragging(World& world) {
  MemoryScreen screen(1280, 720);
  std::vector<double> frames, drawing;
  Input::Instance().PointerDown(0, {960, 60});
  for (int i = 0; i < 300; ++i) {
    const int way = i % 120;
    Input::Instance().PointerMove(0, {960 - 12 * std::min(way, 120 - way), 60});
    frames.push_back(Milliseconds([&] { world.Frame(1.0 / 60); }));
    drawing.push_back(Milliseconds([&] { screen.Draw(); }));
  }
  const bool quick = Report("dragging it, a frame", Median(frames), 4);
  fmt::print("{:58} {:7.2f} ms\n", "drawing that frame at 1280 x 720", Median(drawing));
  return quick;
}

/// Returns a world with regions of ten areas, and three saloons in each area.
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
    all += fmt::format(
        R"({}{{"uid":"bench{}","index":0,"name":"","areas":[{}],"regionLocations":[]}})",
        region ? "," : "", region, areas);
  }
  return R"({"regionList":[)" + all + "]}";
}

bool MeasureWorldMap() {
  World world;
  auto& navigation = PlayerNavigationController::Instance();
  UserGameInfo::Instance().SetLevel(5);
  navigation.SetData(MakeShared<NavData>(Json::Parse(WorldOf(20))));
  auto& map = CreateRoot(Layer::Map).panel.object().AddObject("World Map").Add<WorldMapComponent>();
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
  return MeasureDragging(world) && quick;
}

/// Returns a region with twelve saloons in each area, half of them open.
std::string StripOf(int areas) {
  std::string all;
  for (int area = 0; area < areas; ++area) {
    const std::string uid = fmt::format("bench{}", area);
    std::string saloons, buildings;
    for (int saloon = 0; saloon < 12; ++saloon) {
      saloons += fmt::format(
          R"({}{{"uid":"{}l{}","saloonId":{},"index":0,"name":"","languageKeyName":"loc_r0a1l{}","type":"CASHGAME_SALOON","template":{{"level":{},"languageKeyDescription":"type_cashgame","seatCount":5,"minBuyInValue":{},"maxBuyInValue":{}}}}})",
          saloon ? "," : "", uid, saloon, area * 100 + saloon, saloon % 4, saloon,
          200 * (saloon + 1), 9000 * (area + 1));
      buildings += fmt::format(
          "<building name='Saloon{0}' uid='{1}l{0}' x='{2}' front='arch' wall='A8604A'/>", saloon,
          uid, saloon * 140 - 770);
    }
    SetTemplate("templates/areas/" + uid,
                fmt::format("<area uid='{}' land='ford'>{}</area>", uid, buildings));
    all += fmt::format(R"({}{{"uid":"{}","areaId":1,"level":1,"name":"{}","areaLocations":[{}]}})",
                       area ? "," : "", uid, uid, saloons);
  }
  return R"({"regionList":[{"uid":"r0","index":0,"name":"","areas":[)" + all + "]}]}";
}

bool MeasureStrip() {
  World world;
  UserGameInfo::Instance().SetLevel(5);
  auto& navigation = PlayerNavigationController::Instance();
  PlayerNavigationController::Initialise();
  navigation.SetData(MakeShared<NavData>(Json::Parse(StripOf(30))));
  navigation.selectedArea = navigation.data()->areas().at(3);
  const double built = Milliseconds([&] {
    PlayerNavigationController::SetState(PlayerNavigationController::STATE::AREA_MAP);
    world.Frame(1.0 / 60);
  });
  for (int i = 0; i < 60; ++i) world.Frame(1.0 / 60);
  const bool quick = Report("a strip of 30 areas with 12 saloons each, built", built, 100);
  return MeasureDragging(world) && quick;
}
}  // namespace

int main() {
  Files::SetFolder("");
  Store::Reopen();
  Store::SetInt("ConnectPopupCD", 2'000'000'000);  // otherwise the player is asked to log in
  DeviceClock::SetManually(1'700'000'000);
  const bool map = MeasureWorldMap();
  return MeasureStrip() && map ? 0 : 1;
}
