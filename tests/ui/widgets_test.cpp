#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "rig/rig.h"
#include "ui/widgets/check_mark_component.h"
#include "ui/widgets/context_menu_controller.h"
#include "ui/widgets/gui_manager.h"
#include "ui/widgets/gui_window.h"
#include "ui/widgets/timer_component.h"
#include "ui/widgets/timer_script.h"

namespace {
/// The context menu as a player uses it, on a screen of 1920 x 1080.
struct Menu {
  explicit Menu(Rig& newRig) : rig(newRig), screen(1920, 1080) {
    controller.Init(CreateRoot(Layer::Over).root.object());
    controller.OnOptionClicked.Add(&rig, [this](int id, const ContextMenuOption& option) {
      heard += std::to_string(id) + option.optionName + " ";
    });
  }
  void Tap(glm::vec2 point) {
    Input::Instance().PointerDown(0, point);
    Input::Instance().PointerUp(0, point);
    rig.Frames(1);
  }
  void Show(const std::vector<std::string>& options) {
    controller.Clear();
    for (const std::string& option : options) controller.AddItem({option});
    controller.Show(2, ContextMenuScript::DEFAULT_BACKGROUND);
  }
  Object& view() const { return *rig.world.FindObject("Object - Context Menu"); }
  /// Returns where an object is on the screen.
  glm::vec2 OnScreen(const Object& object) const {
    return glm::vec2(CameraOf(Layer::Over)->WorldToScreen(object.WorldPosition()));
  }

  Rig& rig;
  MemoryScreen screen;
  ContextMenuController& controller = ContextMenuController::Instance();
  std::string heard;
};
}  // namespace

TEST(ContextMenu, ReportsTheChoiceAndThenItsClosing) {
  Rig rig;
  Menu menu(rig);
  menu.Tap({960, 900});
  menu.Show({"Show profile", "Kick player"});
  rig.Frames(2);
  EXPECT_TRUE(menu.view().Active());  // the tap that opened it doesn't close it
  menu.Tap(menu.OnScreen(*menu.view().FindNearest("Table")->children()[0]));
  EXPECT_EQ(menu.heard, "2Show profile 2Close ");
  menu.Show({"Show profile"});
  menu.controller.Clear();
  EXPECT_EQ(menu.heard, "2Show profile 2Close ");
}

TEST(ContextMenu, OpensTowardsTheMiddleAndFitsItsRows) {
  Rig rig;
  Menu menu(rig);
  const auto heightWith = [&](float touch, const std::vector<std::string>& options) {
    menu.Tap({960, touch});
    menu.Show(options);
    rig.Frames(1);
    const float middle = menu.OnScreen(menu.view()).y;
    EXPECT_EQ(middle < touch, touch > 540) << touch;
    return menu.view().Find("BackgroundSpriteAtlas2")->size().y;
  };
  const float one = heightWith(900, {"A"});
  const float three = heightWith(200, {"A", "B", "C"});
  const float two = heightWith(540, {"A", "B"});
  EXPECT_GT(two, one);
  EXPECT_EQ(three - two, two - one);  // each adds a row and a divider
  EXPECT_EQ(menu.view().Require<ContextMenuScript>().getActiveOptionCount(), 2);
}

TEST(ContextMenu, IsNotCutOffAtTheEdgeOfTheScreen) {
  Rig rig;
  Menu menu(rig);
  for (const float touch : {5.0f, 960.0f, 1915.0f}) {
    menu.Tap({touch, 900});
    menu.Show({"A"});
    const float middle = menu.OnScreen(menu.view()).x;
    const float half = menu.view().Find("BackgroundSpriteAtlas2")->size().x / 2;
    EXPECT_GE(middle - half, -0.1) << touch;
    EXPECT_LE(middle + half, 1920.1) << touch;
  }
}

TEST(TimerComponent, CountsWholeSecondsDown) {
  Rig rig;
  SetTemplate("templates/test",
              "<object><TimerComponent above30PercentColor='agave' below30PercentColor='chilli'/>"
              "<object name='Mask' w='300' h='9'><Panel clip='yes'/></object><label name='Time'/>"
              "<picture name='MaskSprite' picture='plate'/></object>");
  auto& timer = rig.Make<TimerComponent>("test");
  const auto text = [&] { return timer.object().Find("Time")->Get<Label>()->Text(); };
  int done = 0;
  timer.StartTimer(10, {&rig, [&] { ++done; }});
  rig.world.SetSpeed(3);
  rig.Seconds(0.9);
  EXPECT_EQ(text(), "10");
  rig.Seconds(0.2);
  EXPECT_EQ(text(), "9");
  rig.Seconds(8.8);
  EXPECT_EQ(text(), "1");
  EXPECT_EQ(done, 0);
  rig.Seconds(2);
  EXPECT_EQ(text(), "0");
  EXPECT_EQ(done, 1);
  timer.StartTimer(1, {&rig, [&] { ++done; }});
  timer.StopTimer();
  rig.Seconds(2);
  EXPECT_EQ(done, 1);

  // The callback may start the next countdown.
  const std::string next(100, 'n');
  timer.StartTimer(1, {&rig, [&, next] {
                         timer.StopTimer();
                         done += int(next.size());
                       }});
  rig.Seconds(2);
  EXPECT_EQ(done, 101);
}

TEST(TimerScript, ShowsTheRoundedTimeAndEndsOnce) {
  Rig rig;
  SetTemplate("templates/test", "<object><Label/><TimerScript/></object>");
  auto& timer = rig.Make<TimerScript>("test");
  const Label& label = *timer.object().Get<Label>();
  int zero = 0;
  timer.OnTimeZero.Add(&rig, [&] { ++zero; });
  rig.Frames(1);
  EXPECT_EQ(label.Text(), "01:00:00");
  timer.SetTimeLeft(3725.4);
  rig.Frames(1);
  EXPECT_EQ(label.Text(), "01:02:05");
  timer.SetTimeLeft(0.4);
  rig.Seconds(2);
  EXPECT_EQ(label.Text(), "00:00:00");
  EXPECT_EQ(zero, 1);
}

namespace {
class Options : public Component {
 public:
  std::string heard;
  void OnPrivate(bool on) { heard += on ? "on " : "off "; }
};
class Numbers : public GUIWindow {
  void DoWindowContent() override {}
};
}  // namespace
template class ClassTable<Options, Op<&Options::OnPrivate>>;
template class ClassTable<Numbers>;

TEST(CheckMarkComponent, CallsTheObjectsAboveWheneverItIsSet) {
  Rig rig;
  SetTemplate("templates/test",
              "<object><Options/><check text='notice' option='OnPrivate'/></object>");
  const auto& options = rig.Make<Options>("test");
  auto& check = *options.object().GetBelow<CheckMarkComponent>();
  rig.Tap("check");
  check.Toggle();
  check.Off();
  EXPECT_EQ(options.heard, "on off off ");
  EXPECT_FALSE(check.object().Find("Check")->Active());
}

TEST(GUIWindow, StaysOnTheScreen) {
  Rig rig;
  SetTemplate("templates/test",
              "<object w='1920' h='1080'><GUIManager _skin='gui_window'/><Numbers/></object>");
  Object& window = *rig.Make<GUIManager>("test").object().children()[0];
  rig.Frames(2);
  EXPECT_LT(window.pose.position.x, 0);
  window.pose.position = {5000, 20, 0};
  rig.Frames(1);
  EXPECT_EQ(window.pose.position.x, (1920 - window.size().x) / 2);
  EXPECT_EQ(window.pose.position.y, 20);
}
