#include <fmt/format.h>

#include "localserver/backend.h"
#include "net/item_service.h"
#include "net/rest_rig.h"
#include "net/user_game_info.h"
#include "shop/shop_controller.h"

namespace {
/// Client and local server, where everything sent is answered in the next frames.
class Shopping : public testing::Test, public RestRig {
 protected:
  Shopping() {
    rest.userService().OnUserLoggedIn.Add(this, [](const Json& reply) {
      UserInfoDataProccessor::InitialiseUserData(reply);
      UserInfoDataProccessor::Instance().InitiateDataLoading(Json::Object(), "EN");
    });
    rest.userService().DoLogin("0f3a5c7e9b1d2f4a6c8e0b2d4f6a8c0e", "guest", "d", false, {}, "", "");
    Run();
  }
  void Run() {
    for (int frame = 0; frame < 10; ++frame) {
      while (!backend.open.empty()) {
        const HttpRequest& request = backend.open.at(0)->request;
        const std::string path = request.url.substr(std::string("http://127.0.0.1").size());
        const Backend::Reply reply = server.Answer(path, request.fields.at(0).second);
        backend.End(0, HttpState::Finished, reply.status, reply.body);
      }
      Frames(1);
    }
  }
  /// What the player has, as each side tells it.
  std::string Here() {
    std::string things;
    for (const Shared<ItemData>& item : shop.GetItems(ids))
      things += fmt::format("{}:{} ", item->itemId, item->userOwnsAmount());
    return fmt::format("{} {} {} {} {} {}", player.chips(), player.gold(), player.hatId(),
                       player.shirtId(), player.buttonId(), things);
  }
  std::string There() {
    const Json own = server.PlayerOf(player.userId), user = own["user"], looks = user["looks"];
    std::string things;
    for (const int64_t id : ids)
      things += fmt::format("{}:{} ", id, own["items"].Get<int64_t>(std::to_string(id)));
    return fmt::format("{} {} {} {} {} {}", user.Get<int64_t>("chips"), user.Get<int64_t>("gold"),
                       looks.Get<int64_t>("hatId"), looks.Get<int64_t>("shirtId"),
                       looks.Get<int64_t>("pinId"), things);
  }

  Backend server;
  UserGameInfo& player = UserGameInfo::Instance();
  ShopController& shop = ShopController::Instance();
  std::vector<int64_t> ids;
};
}  // namespace

TEST_F(Shopping, BothSidesHoldTheSameAfterEveryPurchase) {
  server.Change(Json::Parse(R"({"chips":2000000,"gold":2000,"level":40})"));
  player.SetChips(2'000'000);
  player.SetGold(2000);
  for (const Json& item : server.state()["shop"]["itemList"].items())
    ids.push_back(item.Get<int64_t>("itemId"));
  EXPECT_EQ(Here(), There());
  EXPECT_EQ(player.hatId(), 89);

  RandomSource chance(7);
  int bought = 0, reduced = 0, refused = 0;
  shop.OnBuyItemCompleteEvent.Add(this, [&](int, int64_t) { ++bought; });
  for (int i = 0; i < 300; ++i) {
    server.Step(chance.Below(600));  // sales begin and end
    const Shared<ItemData> item = shop.GetItem(ids.at(size_t(chance.Below(int(ids.size())))));
    const int before = bought;
    rest.itemService().BuyItem(item->itemId, 1, item->shopPriceValue);
    Run();
    if (bought == before) ++refused;
    else if (shop.GetDiscountData(item->itemId)) ++reduced;
    ASSERT_EQ(Here(), There()) << i << ": " << item->name;
  }
  ExpectErrors(std::vector<std::string>(size_t(bought), "ItemBoughtPopup"));
  EXPECT_GT(bought, 50);
  EXPECT_GT(reduced, 2);
  EXPECT_GT(refused, 50);
}
