#include "engine/drawing/picture_copies.h"

#include "engine/drawing/canvas.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "rig/rig.h"

namespace {
Surface Filled(int width, int height, const std::function<uint32_t(int, int)>& pixel) {
  Surface made = NewPixels(width, height);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) PixelRow(*made, y)[x] = pixel(x, y);
  return made;
}

TEST(PictureCopies, AverageTheCoveredPixelsWithoutDarkEdges) {
  const Surface checks =
      Filled(90, 90, [](int x, int y) { return (x + y) % 2 ? 0xFFFFFFFF : 0xFF000000; });
  EXPECT_EQ(PixelRow(*Averaged(*checks, 45, 45), 20)[20], 0xFF808080);
  EXPECT_NEAR(PixelRow(*Averaged(*checks, 20, 20), 9)[11] & 255, 128, 4);
  const Surface edge = Filled(90, 90, [](int x, int) { return x < 45 ? 0u : 0xFFFFFFFF; });
  EXPECT_EQ(PixelRow(*Averaged(*edge, 30, 30), 9)[14], 0u);
  EXPECT_EQ(PixelRow(*Averaged(*edge, 18, 18), 9)[9], 0xFFFFFFFF);
  EXPECT_EQ(PixelRow(*Averaged(*edge, 10, 10), 9)[5], 0xFFFFFFFF);
  EXPECT_EQ(PixelRow(*Averaged(*edge, 9, 9), 4)[4], 0x80FFFFFF);  // half transparent, but not grey
}

TEST(PictureCopies, KeepEveryPixelAtRightAngles) {
  Rig rig;
  Object& object = CreateRoot(Layer::TopBar).root.object().AddObject("Picture");
  object.Add<Sprite>().picture = "card-place";
  MemoryScreen screen(1920, 1080);
  const auto pixel = [](const Shared<Picture>& picture, int x, int y) {
    return PixelRow(picture->pixels(), y)[x];
  };
  const Shared<Picture> upright = screen.Capture();
  for (const int degrees : {0, 90, 180, 270, 360})
    for (const float side : {1.0f, -1.0f}) {
      object.pose.degrees = float(degrees);
      object.pose.scale.x = side;
      const Shared<Picture> turned = screen.Capture();
      int different = 0;
      for (int y = -100; y < 100; ++y)
        for (int x = -100; x < 100; ++x) {
          const Pose pose{{0, 0, 0}, float(degrees), {side, 1}};
          const glm::vec3 at = pose.ToWorld({float(x) + 0.5f, float(y) + 0.5f, 0});
          different +=
              pixel(upright, 960 + x, 539 - y) != pixel(turned, int(960 + at.x), int(540 - at.y));
        }
      EXPECT_EQ(different, 0) << degrees << " " << side;
    }
}

TEST(PictureCopies, AreMadeForStillPicturesAndDroppedWithThem) {
  Rig rig;
  Object& object = CreateRoot(Layer::TopBar).root.object().AddObject("Picture");
  object.Add<Sprite>().picture = "portrait-3";
  MemoryScreen screen(1920, 1080);
  object.pose.scale = {0.3f, 0.3f};
  EXPECT_TRUE(screen.Draw());
  EXPECT_TRUE(screen.Draw());  // from now on an averaged copy
  EXPECT_FALSE(screen.Draw());
  object.pose.degrees = 10;
  EXPECT_TRUE(screen.Draw());
  object.pose.degrees = 10.3f;  // too little to be seen
  EXPECT_FALSE(screen.Draw());
  EXPECT_GT(screen.canvas().copies().count(), 0u);
  object.SetActive(false);
  for (int i = 0; i < 310; ++i) screen.Draw();
  EXPECT_EQ(screen.canvas().copies().count(), 0u);
}
}  // namespace
