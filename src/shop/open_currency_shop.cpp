#include "shop/open_currency_shop.h"

#include "analytics/analytics_handler.h"
#include "ui/popups/popup_manager.h"

class PopupCurrencyShop;

void OpenCurrencyShop(int shop, const std::string& place) {
  PopupManager::Instance().Open(popupOf<PopupCurrencyShop>, shop);
  AnalyticsHandler::Instance().DeltaUIEvent(
      "OpenShop", "OpenShopClick", shop == ShopData::GOLD ? "GoldShop" : "ChipsShop", place);
}
