#include "promo/promo_message_controller.h"
#include "shop/open_currency_shop.h"
#include "shop/shop_controller.h"
#include "ui/application_manager.h"
#include "ui/popups/popup_manager.h"
#include "world/player_navigation_controller.h"

class ClaimCouponPopup;
class FreeCurrencyDialogComponent;
class NotificationDialogueContainerComponent;
class AchievementDialogueContainerComponent;
class FriendsMenu;
class BuySpinPopupComponent;

void PromoMessageController::PerformAction(const PromoMessageData& message) {
  using enum PromoMessageData::MessageAction;
  constexpr int64_t dealsTag = 4, bundlesTag = 55, hatsTag = 2, pinsTag = 49;
  ShopController& shop = ShopController::Instance();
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
      return PopupManager::Instance().Open(popupOf<FreeCurrencyDialogComponent>);
    case OPEN_ACHIEVEMENT_MENU:
      return PopupManager::Instance().Open(popupOf<AchievementDialogueContainerComponent>);
    case OPEN_FRIENDS_MENU:
      return PopupManager::Instance().Open(popupOf<FriendsMenu>);
    case OPEN_POKER_SALOON:
      return map.OpenPokerSaloon(message.locationId);
    case OPEN_URL:
      return ApplicationManager::Instance().OpenUrl(message.url);
    case OPEN_NOTIFICATION_MENU:
      return PopupManager::Instance().Open(popupOf<NotificationDialogueContainerComponent>);
    case CLAIM_COUPON_CODE:
      return PopupManager::Instance().Open(popupOf<ClaimCouponPopup>, message.couponCode);
    case OPEN_BUYSPIN:
      return PopupManager::Instance().AddToQueue(popupOf<BuySpinPopupComponent>, {});
    case NONE:
      return;
  }
}
