// Measures drawing a full table, while its pictures turn and at rest. Of the 270 pictures, 124 are
// rotated, and many are smaller than their own size.

#include <fmt/format.h>

#include <algorithm>

#include "engine/drawing/painter.h"
#include "engine/drawing/screen.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"
#include "measure.h"

namespace {
constexpr int laps = 2, frames = 180;  // frames of a lap, in which the pictures turn once

void Populate(Object& root) {
  struct Kind {
    const char* picture;
    float scale;
    bool turned;
    int count;
  };
  static constexpr Kind kinds[] = {
      {"ex_assets/SaloonBackdrops/sundown", 1, false, 1},
      {"figure/torso", 1, true, 9},
      {"figure/sleeve-male", 1, true, 18},
      {"figure/cuff-male", 1, true, 18},
      {"figure/hand-open", 1, true, 18},
      {"ex_assets/Hats/110", 0.74f, true, 9},
      {"ex_assets/Buttons/605", 0.23f, true, 9},
      {"card_back_01", 0.61f, true, 16},
      {"int_betting_stack_3", 1, false, 60},
      {"portrait-3", 0.5f, false, 8},
      {"chip-red", 1, false, 77},
      {"star", 1, true, 27},
  };
  int place = 0;
  for (const Kind& kind : kinds)
    for (int i = 0; i < kind.count; ++i, ++place) {
      Object& object = root.AddObject(kind.turned ? "Turned" : "Straight");
      if (place > 0)
        object.pose.position = {float(place % 20 - 10) * 90, float(place / 20 - 7) * 68, 0};
      object.pose.scale = {kind.scale, kind.scale};
      object.pose.degrees = kind.turned ? float(place * 7 % 360) : 0;
      object.Add<Sprite>().picture = kind.picture;
    }
}

void Measure(int lines) {
  MemoryScreen memory(lines * 16 / 9, lines);
  World world;
  Object& root = CreateRoot(Layer::TopBar).root.object();
  Populate(root);
  Object& mover = root.AddObject("Mover");  // so that a frame at rest is drawn, too
  mover.Add<Sprite>().picture = "star";
  const auto draw = [&](bool turning) {
    std::vector<double> all;
    for (int i = 0; i < frames; ++i) {
      mover.pose.position.x = float(2 * i);
      for (const auto& child : root.children())
        if (turning && child->name == "Turned") child->pose.degrees += 360.0f / frames;
      all.push_back(Milliseconds([&] {
        if (!memory.Draw()) fmt::print("nothing moved\n");
      }));
    }
    std::sort(all.begin(), all.end());
    return fmt::format("{:6.2f} ms, at most {:6.2f}", all[frames / 2], all[frames - 2]);
  };
  for (int lap = 1; lap <= laps; ++lap)
    fmt::print("{} lines, turning, lap {}: {}\n", lines, lap, draw(true));
  fmt::print("{} lines, at rest:        {}\n", lines, draw(false));
}
}  // namespace

int main() {
  for (const int lines : {720, 1080}) Measure(lines);
}
