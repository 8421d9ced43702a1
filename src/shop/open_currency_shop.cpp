#include "shop/open_currency_shop.h"

#include "analytics/analytics_handler.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/popups.h"

void OpenCurrencyShop(int shop, const std::string& place) {
  PopupManager::Instance().AddToQueue(Popups::CURRENCYSHOP_POPUP, shop, true);
  AnalyticsHandler::Instance().DeltaUIEvent(
      "OpenShop", "OpenShopClick", shop == ShopData::GOLD ? "GoldShop" : "ChipsShop", place);
}
