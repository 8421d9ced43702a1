// Compares the engine's own cost in a frame full of moving things to what SDL needs to draw them.

#include <fmt/format.h>

#include "engine/drawing/painter.h"
#include "engine/drawing/screen.h"
#include "engine/scene/class_table.h"
#include "engine/scene/world.h"
#include "engine/text/label.h"
#include "measure.h"

namespace {
constexpr int frames = 200;

/// Moves its object back and forth.
class Drift : public Component {
  void OnFrame() override {
    const float time = float(World::Current().time());
    object().pose.position.x += 3 * std::sin(time * 4 + float(object().id() % 64));
  }
};

void Populate(Object& root) {
  static const char* const pictures[] = {"chip-red", "chip-sand", "shop",
                                         "star",     "hat",       "check-on"};
  for (int i = 0; i < 2000; ++i) {
    Object& object = root.AddObject("Sprite");
    object.pose.position = {float(i % 50 - 25) * 36, float(i / 50 - 20) * 26, 0};
    object.Add<Sprite>().picture = pictures[i % std::size(pictures)];
    object.Add<Drift>();
  }
  for (int i = 0; i < 300; ++i) {
    Object& object = root.AddObject("Label");
    object.pose.position = {float(i % 10 - 5) * 180, float(i / 10 - 15) * 34, 0};
    object.Add<Label>().SetText(fmt::format("Player {}", i));
  }
}
}  // namespace

template class ClassTable<Drift>;

int main() {
  MemoryScreen memory(1280, 720);
  World world;
  const RootParts parts = CreateRoot(Layer::TopBar);
  Populate(parts.root.object());
  Canvas& canvas = memory.canvas();
  bool changed = false;
  world.OnDraw.Add(&memory, [&] { changed = DrawScene(canvas, world.root()); });

  std::vector<double> engine, sdl, resting;
  for (int i = 0; i < frames; ++i) {
    engine.push_back(Milliseconds([&] { world.Frame(1.0 / 60); }));
    sdl.push_back(Milliseconds([&] { canvas.Show(); }));
    if (!changed) return fmt::print("nothing moved\n"), 1;
  }
  for (const Ref<Drift>& drift : world.FindAll<Drift>()) drift->SetEnabled(false);
  world.Frame(1.0 / 60);
  const long measured = MeasureCount();
  int drawn = 0;
  for (int i = 0; i < frames; ++i) {
    resting.push_back(Milliseconds([&] { world.Frame(1.0 / 60); }));
    drawn += changed;
  }
  fmt::print("2,000 moving sprites and 300 labels at 1280 x 720, {} quads, medians of {} frames\n",
             canvas.quadCount(), frames);
  const double ratio = Median(engine) / Median(sdl);
  fmt::print("engine   {:6.3f} ms\nSDL      {:6.3f} ms\nratio    {:6.3f}  (at most 0.1)\n",
             Median(engine), Median(sdl), ratio);
  fmt::print("resting  {:6.3f} ms, {} texts measured, {} of {} frames drawn\n", Median(resting),
             MeasureCount() - measured, drawn, frames);
  return ratio > 0.1;
}
