#include "engine/base/event.h"
#include "engine/drawing/widget.h"
#include "engine/scene/camera.h"
#include "net/rest_rig.h"
#include "promo/notifications_controller.h"

TEST(Menus, LeaveNothingBehindWhenTheyAreOpenedAgain) {
  for (const char* name : {"popups/SettingsMenu", "popups/NotificationMenu",
                           "popups/ClaimCouponPopup", "popups/RateGamePopup"}) {
    SCOPED_TRACE(name);
    RestRig rig;
    NotificationsController::Instance();
    rig.rest.OnSMFResponds(Json::Parse(
        R"({"cmd":"GetNotifications","notifications":[{"notificationId":1,"type":"gift"}]})"));
    Object& menu = Instantiate(name, CreateRoot(Layer::TopBar).root.object(), Start::Hidden);
    const auto open = [&](int times) {
      while (times-- > 0) {
        menu.SetActive(true);
        rig.Frames(1);
        menu.SetActive(false);
        rig.Frames(1);
      }
      return std::pair(menu.GetAllBelow<Component>().size(), Subscriptions::count);
    };
    const auto before = open(2);
    EXPECT_EQ(open(30), before);
  }
}
