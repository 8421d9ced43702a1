#include "engine/input/slider.h"

#include <cmath>

#include "engine/input/input.h"
#include "rig/rig.h"

namespace {
/// The middle of the knob moves from 660 to 1260, on a screen of 1920 x 1080.
struct Sliders : testing::Test {
  Rig rig;
  Input& input = Input::Instance();
  Slider* slider = nullptr;
  int changes = 0;

  Sliders() {
    SetTemplate("templates/test",
                "<object layer='TopBar'><UIRoot/><slider name='Slider' w='672'/></object>");
    slider = Instantiate("test", rig.world.root()).GetBelow<Slider>();
    slider->OnChange.Add(&rig, [this] { ++changes; });
    rig.Frames(1);
  }
  double Drag(float from, float to) {
    input.PointerDown(mousePointer, {from, 540});
    input.PointerMove(mousePointer, {to, 100});
    input.PointerUp(mousePointer, {to, 100});
    rig.Frames(1);
    return slider->value();
  }
};
}  // namespace

TEST_F(Sliders, RoundToTheNearestPlace) {
  const struct {
    int64_t places;
    double set, value;
  } cases[] = {
      {0, 0.37, 0.37},
      {0, -1, 0},
      {0, 7, 1},
      {0, NAN, 0},
      {1, 1, 0},
      {2, 0.49, 0},
      {2, 0.51, 1},
      {5, 0.3, 0.25},
      {5, 1, 1},
      {4'500'001, 0.5000001, 2'250'000 / 4.5e6},
      {4'500'001, 1 / 4.5e6, 1 / 4.5e6},
  };
  for (const auto& [places, set, value] : cases) {
    slider->SetPlaces(places);
    slider->SetValue(set);
    EXPECT_DOUBLE_EQ(slider->value(), value) << places << " " << set;
  }
  slider->SetPlaces(5);
  slider->SetValue(0.3);
  changes = 0;
  slider->SetValue(0.26);  // the same place
  EXPECT_EQ(changes, 0);
  slider->SetPlaces(2);
  slider->SetValue(1);
  EXPECT_EQ(changes, 2);
}

TEST_F(Sliders, FollowThePointerAndKeys) {
  EXPECT_NEAR(Drag(960, 960), 0.5, 1e-6);  // on the track
  EXPECT_NEAR(Drag(980, 980), 0.5, 1e-6);  // on the knob, next to its middle
  EXPECT_NEAR(Drag(980, 1040), 0.6, 1e-6);
  EXPECT_EQ(Drag(1020, 1900), 1);
  EXPECT_EQ(Drag(1260, 0), 0);

  slider->SetPlaces(4);
  changes = 0;
  for (const Key key : {Key::Right, Key::Right, Key::Left, Key::End, Key::End}) input.KeyDown(key);
  rig.Frames(1);
  EXPECT_EQ(slider->value(), 1);
  EXPECT_EQ(changes, 4);
  slider->SetEnabled(false);
  EXPECT_EQ(Drag(660, 660), 1);
}
