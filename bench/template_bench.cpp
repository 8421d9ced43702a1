#include <fmt/format.h>

#include <algorithm>
#include <functional>
#include <memory>

#include "engine/drawing/widget.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "engine/text/label.h"
#include "measure.h"

// Compares copying a template to creating the same number of plain objects on the heap, and
// measures look-ups and frames of a scene with 10,000 objects.

namespace {
/// Returns the time in microseconds of the fastest of many runs, which was disturbed least by other
/// work.
double Microseconds(
    int runs, const std::function<void()>& work, const std::function<void()>& clean = [] {}) {
  double least = 1e9;
  while (runs-- > 0) {
    least = std::min(least, Milliseconds(work) * 1000);
    clean();
  }
  return least;
}

/// Has as much data as an object with a component, but nothing of what the engine does with it.
struct Plain {
  std::string name = "object";
  float pose[6]{}, place[6]{};
  std::vector<std::unique_ptr<Plain>> children;
};

struct Stepper : Component {
  int steps = 0;
  void OnFrame() override { ++steps; }
};
struct Rare : Component {};
}  // namespace

int main() {
  World world;
  std::vector<std::unique_ptr<Plain>> heap;
  const auto fill = [&] {
    for (int i = 0; i < 100; ++i) heap.push_back(std::make_unique<Plain>());
  };
  const double plain = Microseconds(2000, fill, [&] { heap.clear(); });

  Object& holder = world.root().AddObject("Holder");
  const auto measure = [&](std::string_view what, const std::string& title) {
    std::string rows;
    for (int i = 0; i < 33; ++i)
      rows +=
          "<object name='Row' w='300' h='60'>" + title +
          "<object name='Icon' right='9' w='48' h='48'><Sprite picture='chips'/></object></object>";
    SetTemplate("templates/bench", "<object name='List'>" + rows + "</object>");
    const auto clean = [&] {
      holder.children()[0]->Destroy();
      world.Frame(0.001);
    };
    const double copy = Microseconds(2000, [&] { Instantiate("bench", holder); }, clean);
    fmt::print("a template of 100 objects {}: {:.1f} us a copy, {:.1f} times 100 plain objects\n",
               what, copy, copy / plain);
  };
  measure("with 66 sprites", "<object name='Title' left='9'><Sprite picture='chips'/></object>");
  measure("with 33 sprites and 33 labels, their texts measured",
          "<label name='Title' left='9' text='ok'/>");

  Object& crowd = world.root().AddObject("Crowd");
  for (int i = 0; i < 100; ++i)
    for (int j = 0; j < 100; ++j) crowd.AddObject("One").Add<Stepper>();
  crowd.AddObject("Last").Add<Rare>();
  fmt::print(
      "among 10,000 objects: {:.2f} us to find the only one of a type, {:.2f} us for the first "
      "of many,\n",
      Microseconds(1000, [&] { world.FindFirst<Rare>(); }),
      Microseconds(1000, [&] { world.FindFirst<Stepper>(); }));
  fmt::print("{:.0f} us for a frame that steps them all\n",
             Microseconds(200, [&] { world.Frame(0.001); }));
}
