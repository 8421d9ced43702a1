#include "engine/input/scroll_view.h"

#include "engine/drawing/widget.h"
#include "engine/input/input.h"
#include "engine/input/slider.h"
#include "engine/scene/camera.h"
#include "engine/scene/layout.h"
#include "rig/rig.h"

namespace {
/// Rows of 100 pixels with gaps of 9 in a view of 500, on a screen of 1920 x 1080.
struct Scrolls : testing::Test {
  Rig rig;
  Input& input = Input::Instance();
  ScrollView* view = nullptr;
  Object* content = nullptr;
  std::string told;

  /// Creates the list in a popup whose own touch area must not cover the rows.
  void Make(const std::string& list, int rows) {
    SetTemplate("templates/test",
                "<object layer='TopBar'><UIRoot/><object w='1900' h='1000'>"
                "<Panel depth='50'/><Fill/><TouchArea/>" +
                    list + "</object></object>");
    view = Instantiate("test", rig.world.root()).GetBelow<ScrollView>();
    content = view->object().FindNearest("Content");
    for (int i = 0; i < rows; ++i) AddRow(std::to_string(i));
    rig.Frames(1);
  }
  Object& AddRow(const std::string& name, bool above = false) {
    Object& row = content->AddObject(name);
    if (above) row.SetIndexInParent(0);
    row.SetSize({200, 100});
    row.Add<Fill>();
    row.Add<TouchArea>().OnClick.Add(&rig, [this, name] { told += "tap:" + name + " "; });
    return row;
  }
  glm::vec2 PointOf(const Object& object) {
    return glm::vec2(CameraThatDraws(object)->WorldToScreen(object.WorldPosition()));
  }
  void Drag(glm::vec2 from, glm::vec2 by) {
    input.PointerDown(mousePointer, from);
    rig.Frames(1);
    for (int i = 1; i <= 10; ++i) input.PointerMove(mousePointer, from + by * (float(i) / 10));
    rig.Seconds(0.5);  // held still, so the list doesn't glide on
    input.PointerUp(mousePointer, from + by);
    rig.Seconds(1);
  }
  std::string Told() { return std::exchange(told, ""); }
};
}  // namespace

TEST_F(Scrolls, MoveByDragWheelKeysAndBar) {
  // The 20 rows and both ends are 2189 long, so the list moves by up to 1689.
  Make("<scroll w='400' h='506'/>", 20);
  const glm::vec2 third = PointOf(*content->Find("2"));
  Drag(third, {0, 0});
  EXPECT_EQ(Told(), "tap:2 ");
  Drag(third, {0, -200});
  EXPECT_EQ(view->position(), 0);
  Drag(third, {0, 200});
  EXPECT_EQ(Told(), "");
  EXPECT_NEAR(view->position() * 1689, 180, 21);  // without the distance that makes it a drag
  EXPECT_GT(PointOf(*content->Find("2")).y, third.y + 170);

  const auto turn = [&](Key key) {
    input.KeyDown(key);
    rig.Seconds(2);
    return view->position();
  };
  EXPECT_EQ(turn(Key::End), 1);
  EXPECT_EQ(turn(Key::Home), 0);
  EXPECT_NEAR(turn(Key::Down) * 1689, 120, 10);
  input.Wheel(1);
  rig.Seconds(2);
  EXPECT_EQ(view->position(), 0);
  const Slider& bar = *view->object().GetBelow<Slider>();
  Drag(PointOf(bar.object()), {0, -2000});
  EXPECT_EQ(view->position(), 1);
  view->SetPosition(0.5);
  EXPECT_TRUE(view->CanScroll());
  rig.Frames(1);
  EXPECT_NEAR(bar.value(), 0.5, 1e-3);
  view->Center(*content->Find("10"));
  rig.Seconds(2);
  EXPECT_NEAR(PointOf(*content->Find("10")).y, 540, 1);
}

TEST_F(Scrolls, LeaveDragsToTheirButtonsIfEverythingFits) {
  Make("<scroll w='400' h='506'/>", 3);
  EXPECT_FALSE(view->CanScroll());
  EXPECT_FALSE(view->object().GetBelow<Slider>()->Active());
  input.PointerDown(mousePointer, PointOf(*content->Find("1")));
  input.PointerMove(mousePointer, PointOf(*content->Find("1")) + glm::vec2(0, 20));
  input.PointerUp(mousePointer, PointOf(*content->Find("1")) + glm::vec2(0, 20));
  rig.Frames(1);
  EXPECT_EQ(Told(), "tap:1 ");
}

TEST_F(Scrolls, KeepTheVisibleEntryInItsPlace) {
  for (const std::string chat : {"no", "yes"}) {
    Make("<scroll w='400' h='506' fromEnd='" + chat + "'/>", 20);
    const auto moved = [&](const char* row, auto&& change) {
      const float before = PointOf(*content->Find(row)).y;
      change();
      rig.Frames(1);
      return std::round(PointOf(*content->Find(row)).y - before);
    };
    const auto addAbove = [&] { AddRow("above", true); };
    const auto addBelow = [&] { AddRow("below"); };
    EXPECT_EQ(view->position(), chat == "yes");
    view->SetPosition(0.5);
    rig.Frames(1);
    EXPECT_EQ(moved("10", addAbove), 0);
    EXPECT_EQ(moved("10", addBelow), 0);
    EXPECT_EQ(moved("10", [&] { content->Find("3")->SetActive(false); }), 0);
    view->ToEnd();
    rig.Frames(1);
    EXPECT_EQ(moved("19", addBelow), 109);
    EXPECT_EQ(moved("19", addAbove), 0);
    EXPECT_EQ(view->position(), 1);
    Object& whole = view->object();
    whole.SetSize({400, 306});  // something opened above it
    rig.Frames(1);
    EXPECT_EQ(view->position(), 1);
    // A chat doesn't move when older rows are added above it; a list shows the new ones.
    view->ToStart();
    rig.Frames(1);
    EXPECT_EQ(moved("0", addAbove), chat == "yes" ? 0 : -109);
    whole.Root().Destroy();
    rig.Frames(1);
  }
}

TEST_F(Scrolls, SnapToAnEntryInTheMiddle) {
  Make("<strip w='700' h='150' snap='yes'/>", 5);  // entries are 224 apart
  const auto inMiddle = [&](const char* row) {
    return std::abs(PointOf(*content->Find(row)).x - 960) < 1;
  };
  EXPECT_TRUE(inMiddle("0"));
  Drag({960, 540}, {-150, 0});
  EXPECT_TRUE(inMiddle("1"));
  input.Wheel(-1);
  rig.Seconds(1);
  EXPECT_TRUE(inMiddle("2"));
  input.KeyDown(Key::End);
  rig.Seconds(2);
  EXPECT_TRUE(inMiddle("4"));
  EXPECT_EQ(view->position(), 1);
  view->Center(*content->Find("3"), true);
  rig.Frames(2);
  EXPECT_TRUE(inMiddle("3"));
  content->Find("3")->SetActive(false);
  rig.Frames(1);
  EXPECT_TRUE(inMiddle("4"));
}
