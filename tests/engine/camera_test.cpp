#include "engine/scene/camera.h"

#include "engine/drawing/screen.h"
#include "engine/drawing/widget.h"
#include "engine/scene/anchors.h"
#include "engine/scene/follow_target.h"
#include "rig/rig.h"

TEST(Cameras, ConvertPointsOnEveryScreen) {
  Rig rig;
  for (const auto& [width, height] : {std::pair(1920, 1080), std::pair(1440, 1080)}) {
    const MemoryScreen screen(width, height);
    Camera& camera = *CameraOf(Layer::Table);
    camera.object().pose.position = {0, -15, -10};
    const float right = 3 * float(width) / float(height);
    EXPECT_EQ(camera.WorldToViewport({right, -12, 5}), glm::vec3(1, 1, 15));
    EXPECT_EQ(camera.WorldToScreen({0, -18, 0}), glm::vec3(width / 2, 0, 10));
    // Finds the point that another camera shows at the same place of the screen.
    const glm::vec3 over =
        CameraOf(Layer::Over)->ViewportToWorld(camera.WorldToViewport({1, -14, -10}));
    EXPECT_NEAR(over.x, 1, 1e-4);
    EXPECT_NEAR(over.y, 1, 1e-4);
    EXPECT_NEAR(camera.RayThrough({width / 2, height}).origin.y, -12, 1e-4);
  }
  EXPECT_EQ(CameraOf(Layer::None), nullptr);
}

TEST(Cameras, ScreenAnchorsStayAtTheirSideOfEveryScreen) {
  Rig rig;
  MemoryScreen screen(1920, 1080);
  auto& anchor = CreateRoot(Layer::TopBar).root.object().AddObject("Corner").Add<ScreenAnchor>();
  const glm::vec3& place = anchor.object().pose.position;
  anchor.side = {1, -1};  // the lower right
  anchor.offset = {-0.1f, 0.25f};
  rig.Frames(1);
  EXPECT_NEAR(place.x, 960 - 192, 0.1);
  EXPECT_NEAR(place.y, -540 + 270, 0.1);
  anchor.SetEnabled(false);
  const MemoryScreen narrow(1440, 1080);
  rig.Frames(1);
  EXPECT_NEAR(place.x, 960 - 192, 0.1);
  anchor.SetEnabled(true);
  EXPECT_NEAR(place.x, 720 - 144, 0.1);
}

TEST(Cameras, CreateRootAddsTheCameraOfItsLayer) {
  Rig rig;
  MemoryScreen screen(1440, 1080);
  const RootParts parts = CreateRoot(Layer::Map);
  EXPECT_EQ(CameraOf(Layer::MapDrag), &parts.camera);
  EXPECT_EQ(parts.root.object().size(), glm::vec2(1440, 1080));
  Object& below = parts.camera.object().AddObject("Below");
  below.pose.position = {180, 0, 0};  // pixels
  EXPECT_NEAR(below.WorldPosition().x, 1, 1e-5);
  const MemoryScreen other(1920, 1080);
  EXPECT_EQ(parts.root.object().size(), glm::vec2(1920, 1080));
}

TEST(Cameras, FollowTargetWorksAcrossCameras) {
  Rig rig;
  Object& seat = rig.world.root().AddObject("Seat");
  seat.layer = Layer::Table;
  seat.pose.position = {2, -14, 0};
  CameraOf(Layer::Table)->object().pose.position.y = -15;
  Object& label = CreateRoot(Layer::TopBar).root.object().AddObject("Label");
  label.Add<FollowTarget>().SetTarget(seat);
  EXPECT_EQ(label.WorldPosition(), glm::vec3(2, 1, 0));
  rig.Frames(1);
  seat.pose.position.x = 1;
  rig.Frames(1);
  EXPECT_EQ(label.WorldPosition(), glm::vec3(1, 1, 0));
  seat.Destroy();
  rig.Frames(2);
  EXPECT_EQ(label.WorldPosition(), glm::vec3(1, 1, 0));
}
