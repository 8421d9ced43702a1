// A shop page with 200 items. Compares opening it to merely making its entries, and a frame of
// dragging through it to one on a page with 20 items.

#include <fmt/format.h>

#include "engine/data/files.h"
#include "engine/data/store.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/screen.h"
#include "engine/input/scroll_view.h"
#include "engine/network/http.h"
#include "engine/scene/template.h"
#include "engine/scene/world.h"
#include "measure.h"
#include "shop/shop_data.h"
#include "shop/shop_dialogue_container_component.h"

namespace {
Records<ItemData> Things(int count) {
  Records<ItemData> things;
  for (int i = 0; i < count; ++i) {
    const auto item = MakeShared<ItemData>();
    item->itemId = 10'000 + i;
    item->image = 101 + i % 20;
    item->shopPriceType = PriceType::Chips;
    item->shopPriceValue = 100 * i;
    item->name = fmt::format("thing_{}", i);
    item->languageKeyName = "item_rancher";
    things.push_back(item);
  }
  return things;
}
}  // namespace

int main() {
  Files::SetFolder("");
  Store::Reopen();
  MemoryScreen memory(1280, 720);
  World world;
  FakeHttp http;
  const RootParts parts = CreateRoot(Layer::TopBar);
  Canvas& canvas = memory.canvas();
  world.OnDraw.Add(&memory, [&] { DrawScene(canvas, world.root()); });
  const Records<ItemData> many = Things(200), few = Things(20);

  std::vector<double> alone, opening;
  for (int i = 0; i < 7; ++i) {
    Object& list = parts.root.object().AddObject("List");
    alone.push_back(Milliseconds([&] {
      for (int made = 0; made < 200; ++made) Instantiate("parts/shop_item", list, Start::Hidden);
    }));
    list.Destroy();
    Object& made = Instantiate("shop_menu", parts.root.object());
    auto& screen = made.Require<ShopDialogueContainerComponent>();
    opening.push_back(Milliseconds([&] { screen.OpenShop(many); }));
    made.Destroy();
    world.Frame(1.0 / 60);
  }

  Object& made = Instantiate("shop_menu", parts.root.object());
  auto& screen = made.Require<ShopDialogueContainerComponent>();
  const auto drag = [&](const Records<ItemData>& things) {
    screen.OpenShop(things);
    auto& page = made.Find("ItemPage")->Require<ScrollView>();
    std::vector<double> frames;
    for (int i = 0; i < 150; ++i) {
      // The same distance in each frame, whatever the page's length.
      page.SetPosition(double(i) / 150 * 20 / double(things.size()));
      frames.push_back(Milliseconds([&] {
        world.Frame(1.0 / 60);
        canvas.Show();
      }));
    }
    return Median(frames);
  };
  drag(few);  // loads the pictures
  const double short_ = drag(few), long_ = drag(many);

  const double openRatio = Median(opening) / Median(alone), dragRatio = long_ / short_;
  fmt::print("200 entries alone {:6.1f} ms, the page {:6.1f} ms: {:.2f} times  (at most 2)\n",
             Median(alone), Median(opening), openRatio);
  fmt::print(
      "a frame of dragging: 20 things {:.2f} ms, 200 {:.2f} ms: {:.2f} times (at most 1.3)\n",
      short_, long_, dragRatio);
  return openRatio > 2 || dragRatio > 1.3;
}
