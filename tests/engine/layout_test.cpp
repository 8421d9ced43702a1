#include "engine/scene/layout.h"

#include <cmath>

#include "engine/scene/anchors.h"
#include "rig/rig.h"

namespace {
struct Layouts : testing::Test {
  Rig rig;

  Object& Make(const std::string& content) {
    SetTemplate("templates/test", "<object layer='TopBar'><UIRoot/>" + content + "</object>");
    Object& root = Instantiate("test", rig.world.root());
    rig.Frames(1);
    return *root.children().at(0);
  }
  /// Returns the active children with their positions: "a 10 20, b 30 40".
  static std::string Places(const Object& object) {
    std::string all;
    for (const auto& child : object.children())
      if (child->activeSelf() && !child->dying())
        all += (all.empty() ? "" : ", ") + child->name + " " +
               std::to_string(std::lround(child->pose.position.x)) + " " +
               std::to_string(std::lround(child->pose.position.y));
    return all;
  }
};
}  // namespace

TEST_F(Layouts, PlaceChildrenInOrder) {
  const std::string four =
      "<object name='PA' w='20' h='20'/><object name='xnone' w='40' h='10'/>"
      "<object name='off' active='no' w='99' h='99'/>"
      "<object name='P' w='20' h='20'/><object name='Z' w='20' h='20'/>";
  const std::pair<std::string, const char*> cases[] = {
      {"<Grid cell='100 50'/>", "PA -150 0, xnone -50 0, P 50 0, Z 150 0"},
      {"<Grid cell='100 50' perLine='3'/>", "PA -100 25, xnone 0 25, P 100 25, Z -100 -25"},
      {"<Grid cell='100 50' perLine='2' downwards='yes'/>",
       "PA -50 25, xnone -50 -25, P 50 25, Z 50 -25"},
      {"<Grid cell='100 50' align='-1 1'/>", "PA -150 175, xnone -50 175, P 50 175, Z 150 175"},
      {"<Table align='0 1' gap='0 10'/>", "PA 0 190, xnone 0 165, P 0 140, Z 0 110"},
      {"<Table columns='0' gap='10 0'/>", "PA -55 0, xnone -15 0, P 25 0, Z 55 0"},
      {"<Table columns='2' align='-1 1'/>", "PA -190 190, xnone -160 190, P -190 170, Z -160 170"},
  };
  for (const auto& [layout, places] : cases)
    EXPECT_EQ(Places(Make("<object w='400' h='400'>" + layout + four + "</object>")), places)
        << layout;
}

TEST_F(Layouts, UpdateWhenChildrenAreAddedOrRemoved) {
  Object& grid =
      Make("<object><Grid cell='100 100'/><object name='a'/><object name='b'/></object>");
  EXPECT_EQ(Places(grid), "a -50 0, b 50 0");
  grid.AddObject("c");
  rig.Frames(1);
  EXPECT_EQ(Places(grid), "a -100 0, b 0 0, c 100 0");
  grid.Find("a")->Destroy();
  grid.Get<Grid>()->Layout();  // skips it, although it exists until the frame ends
  EXPECT_EQ(Places(grid), "b -50 0, c 50 0");
  grid.Find("b")->SetActive(false);
  grid.Find("c")->pose.position.x = 7;
  rig.Frames(2);
  EXPECT_EQ(Places(grid), "c 7 0");  // hiding a child moves nothing until Layout()
  grid.Get<Grid>()->Layout();
  EXPECT_EQ(Places(grid), "c 0 0");
}

TEST_F(Layouts, RowsTakeTheSizeOfTheirContent) {
  Object& row = Make(
      "<row right='0' gap='10'><object name='a' w='30' h='10'/><object name='b' w='50' "
      "h='20'/></row>");
  EXPECT_EQ(row.size(), glm::vec2(90, 20));
  row.Find("a")->SetSize({100, 10});
  rig.Frames(1);
  EXPECT_EQ(row.size(), glm::vec2(160, 20));
  EXPECT_EQ(Places(row), "a -30 0, b 55 0");
  EXPECT_EQ(row.pose.position.x, 960 - 80);

  row.Get<Table>()->widest = 80;
  row.Find("a")->SetSize({60, 10});
  rig.Frames(1);
  EXPECT_NEAR(row.pose.scale.x, 80 / 120.f, 0.001);
  EXPECT_NEAR(row.pose.position.x, 960 - 40, 0.01) << "its right edge has moved";
  row.Find("a")->SetSize({10, 10});
  rig.Frames(1);
  EXPECT_EQ(row.pose.scale.x, 1);
  EXPECT_EQ(row.pose.position.x, 960 - 35);
}

TEST_F(Layouts, AnchorsFollowTheirTarget) {
  Object& box = Make(R"(<object>
      <object name="Text" w="100" h="40" x="10"/>
      <object name="Ground"><Anchors target="Text" left="0 -5" right="1 5" bottom="0 0" top="1 20"/></object>
      <object name="Bar" w="20" h="20"><Anchors bottom="0 112"/></object>
    </object>)");
  const Object &text = *box.Find("Text"), &ground = *box.Find("Ground"), &bar = *box.Find("Bar");
  EXPECT_EQ(Places(box), "Text 10 0, Ground 10 10, Bar 0 -418");
  EXPECT_EQ(ground.size(), glm::vec2(110, 60));
  box.Find("Text")->SetSize({200, 40});
  rig.Frames(1);
  EXPECT_NEAR(ground.size().x, 210, 0.01);
  bar.Get<Anchors>()->SetOffset(Edge::Bottom, -124);
  EXPECT_EQ(bar.Get<Anchors>()->Offset(Edge::Bottom), -124);
  bar.Get<Anchors>()->Recompute();
  EXPECT_NEAR(bar.pose.position.y, -540 - 124 + 10, 0.01);
  EXPECT_EQ(text.size().x, 200);
}
