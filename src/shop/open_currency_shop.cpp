#include "shop/open_currency_shop.h"

#include "analytics/analytics_handler.h"
#include "shop/popup_currency_shop.h"
#include "ui/popups/popup_manager.h"

void OpenCurrencyShop(int shop, const std::string& place) {
  PopupManager::Instance().AddToQueue(PopupCurrencyShop::popup, shop, true);
  AnalyticsHandler::Instance().DeltaUIEvent(
      "OpenShop", "OpenShopClick", shop == ShopData::GOLD ? "GoldShop" : "ChipsShop", place);
}
