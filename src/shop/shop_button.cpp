#include "shop/shop_button.h"

#include "engine/scene/class_table.h"
#include "engine/scene/object.h"
#include "shop/open_currency_shop.h"
#include "shop/shop_controller.h"
#include "shop/special_offer_data.h"

template class ClassTable<ShopButton, Field<&ShopButton::updateHolder>, Tap<&ShopButton::OpenShop>>;

void ShopButton::OnCreate() {
  ShopController& shop = ShopController::Instance();
  const auto hide = [this] { updateHolder->SetActive(false); };
  shop.OnSpecialOfferTriggered.Add(
      this, [this](const Shared<SpecialOfferData>&, bool) { updateHolder->SetActive(true); });
  shop.OnSpecialOfferEnded.Add(this, hide);
  shop.OnShopClosedEvent.Add(this, hide);
  updateHolder->SetActive(bool(shop.specialOfferData));
}
void ShopButton::OpenShop() {
  const Shared<SpecialOfferData> offer = ShopController::Instance().specialOfferData;
  OpenCurrencyShop(offer && offer->HasShopTab("chips") ? ShopData::CHIPS : ShopData::GOLD,
                   "ShopUpdate");
  updateHolder->SetActive(false);
}
