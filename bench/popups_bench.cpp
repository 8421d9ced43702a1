// Opens and closes popups, spinners and menus for an hour of game time. Nothing may stay behind.

#include <fmt/format.h>
#include <malloc.h>

#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/input/touch.h"
#include "engine/network/http.h"
#include "engine/scene/object.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "ui/loading/loading_indicator.h"
#include "ui/popups/notice_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/widgets/context_menu_controller.h"

namespace {
void Play(World& world, double seconds) {
  for (double left = seconds; left > 0; left -= 1.0 / 60) world.Frame(1.0 / 60);
}
int CountObjects(World& world) {
  int count = 0;
  world.root().ForEach([&](const Object&) { ++count; });
  return count;
}
}  // namespace

int main() {
  SetLogSink([](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) fmt::print("{}\n", line);
  });
  Files::SetFolder("");
  Store::Reopen();
  World world;
  FakeHttp http;
  CreatePopups({"notices/NoticePopup"}, world.root());
  PopupManager::Instance().Init();
  ContextMenuController& menu = ContextMenuController::Instance();
  menu.Init(world.root());
  auto& spinner = world.root().AddObject("Spinner").Add<LoadingIndicator>();

  int objects = 0;
  size_t bytes = 0;
  for (int minute = 0; minute < 60; ++minute) {
    for (int i = 0; i < 10; ++i) {
      ShowNotice("Notice", fmt::format("It is minute {}.", minute), "OK");
      spinner.StartLoading(i, "Still waiting", 1);
      Play(world, 3);
      world.root().FindNearest("ActionButton")->Get<TouchArea>()->OnClick();
      spinner.FinishLoading(i);
      menu.Clear();
      menu.AddItem({"Show profile"});
      menu.AddItem({"Kick player"});
      menu.Show(1, ContextMenuScript::DEFAULT_BACKGROUND, {});
      Play(world, 3);
      menu.CloseSelf();
    }
    if (minute != 4) continue;  // everything that is kept for good exists now
    objects = CountObjects(world);
    bytes = mallinfo2().uordblks;
  }
  const int newObjects = CountObjects(world) - objects;
  const long newBytes = long(mallinfo2().uordblks) - long(bytes);
  fmt::print("after an hour {} objects and {} kB more than after five minutes\n", newObjects,
             newBytes / 1024);
  return newObjects > 0 || newBytes > 100'000;
}
