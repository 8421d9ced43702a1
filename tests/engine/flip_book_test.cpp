#include "engine/drawing/flip_book.h"

#include "engine/drawing/widget.h"
#include "rig/rig.h"

namespace {
TEST(FlipBook, ShowsThePicturesOfItsDirection) {
  Rig rig;
  SetTemplate("templates/walker",
              "<object name='Walker'><SpriteRenderer/><FlipBook pictures='walker' frames='4' "
              "framesPerSecond='10'/></object>");
  auto& book = rig.Make<FlipBook>("walker");
  const auto& picture = book.object().Get<SpriteRenderer>()->picture;
  const struct {
    int direction;
    float speed;
    double seconds;
    const char* picture;
  } steps[] = {{0, 1, 0.25, "walker-0-2"},
               {3, 1, 0.2, "walker-3-0"},
               {3, 2, 0.1, "walker-3-2"},
               {7, 0, 1, "walker-7-2"}};
  for (const auto& step : steps) {
    book.SetDirectionIndex(step.direction);
    book.SetSpeed(step.speed);
    rig.Seconds(step.seconds);
    EXPECT_EQ(picture, step.picture);
  }
}
}  // namespace
