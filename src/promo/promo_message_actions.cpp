#include "core/application_manager.h"
#include "progress/achievement_menu.h"
#include "promo/claim_coupon_popup.h"
#include "promo/notification_dialogue_container_component.h"
#include "promo/promo_message_controller.h"
#include "rewards/buy_spin_popup_component.h"
#include "rewards/free_currency_menu.h"
#include "shop/open_currency_shop.h"
#include "shop/shop_controller.h"
#include "social/friends_menu.h"
#include "ui/top_bar_controller.h"
#include "world/player_navigation_controller.h"

void PromoMessageController::PerformAction(const PromoMessageData& message) {
  using enum PromoMessageData::MessageAction;
  constexpr int64_t dealsTag = 4, bundlesTag = 55, hatsTag = 2, pinsTag = 49;
  ShopController& shop = ShopController::Instance();
  TopBarController& topBar = TopBarController::Instance();
  PlayerNavigationController& map = PlayerNavigationController::Instance();
  switch (message.action) {
    case OPEN_SHOP:
      return shop.OpenShop(shop.GetAreaShopCategories());
    case OPEN_SHOP_WITH_GOLD:
      return OpenCurrencyShop(ShopData::GOLD, "PromoMessage");
    case OPEN_SHOP_WITH_CHIPS:
      return OpenCurrencyShop(ShopData::CHIPS, "PromoMessage");
    case OPEN_SHOP_WITH_DEALS:
      return shop.OpenShopWithCatTag(dealsTag);
    case OPEN_SHOP_WITH_BUNDLES:
      return shop.OpenShopWithCatTag(bundlesTag);
    case OPEN_SHOP_WITH_HATS:
      return shop.OpenShopWithCatTag(hatsTag);
    case OPEN_SHOP_WITH_PINS:
      return shop.OpenShopWithCatTag(pinsTag);
    case OPEN_FREE_CURRENCY_MENU:
      return topBar.Open(FreeCurrencyDialogComponent::popup);
    case OPEN_ACHIEVEMENT_MENU:
      return topBar.Open(AchievementDialogueContainerComponent::popup);
    case OPEN_FRIENDS_MENU:
      return topBar.Open(FriendsMenu::popup);
    case OPEN_POKER_SALOON:
      return map.OpenPokerSaloon(map.GetLocationIdBySaloonId(message.locationId));
    case OPEN_URL:
      return ApplicationManager::Instance().OpenUrl(message.url);
    case OPEN_NOTIFICATION_MENU:
      return topBar.Open(NotificationDialogueContainerComponent::popup);
    case CLAIM_COUPON_CODE:
      return topBar.Open(ClaimCouponPopup::popup, message.couponCode);
    case OPEN_BUYSPIN:
      return topBar.Open(BuySpinPopupComponent::popup, {}, false);
    case NONE:
      return;
  }
}
