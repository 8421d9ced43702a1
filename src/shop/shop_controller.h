#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "shop/shop_content.h"
#include "shop/shop_data.h"

/// The shop's catalogue. Closed for now: it asks for its items and keeps none of them.
class ShopController : public Manager<ShopController> {
 public:
  Event<> OnItemsUpdated;

  bool isOpen = false;

  int64_t nameChangeItemId = -1;  // the item that pays for a new name
  int PercentFreeLimit = 400;
  Json specialOfferData;

  void Init() {}
  /// Asks the backend for the catalogue, the inventory and the discounts.
  void UpdateItemsAndDiscount();
  void UpdateTagList(const Json& /*tags*/) {}
  void UpdatePackageBaseData(const Json& /*packages*/) {}
  void UpdatePackageData(const Json& /*packages*/) {}
  void OnSpecialOfferResponse(const Json& /*data*/, bool /*startUp*/) {}
  Shared<ItemData> GetItem(int64_t /*itemId*/) const { return {}; }
  Json GetAreaShopCategories() const { return Json::List(); }
  void OpenShop(const Json& /*categories*/) { Log(LogLevel::Info, "there is no shop yet"); }
  void ConsumeChestsInInventory() {}  // opens what waits there

  // The shop's screen, which belongs to the top bar.
  Event<ShopContent> OnOpenShop;
  Event<int> OnOpenShopWithCatTag;
  void OpenShopWithCatTag(int /*tagId*/) { Log(LogLevel::Info, "there is no shop yet"); }
  void OnShopClosed() { OnShopClosedEvent(); }
  Event<> OnShopClosedEvent;

  /// Tells the player that his "chips" or "gold" don't reach. The key's text says what for.
  void OpenNotEnoughVirtualCurrency(const std::string& type, const std::string& key);
  Event<> OnNotEnougeVirtualCurrencyDialogClosedEvent;

  Event<int, int64_t> OnBuyItemCompleteEvent;  // the id of the call and that of the item

 private:
  void OnCreate() override;
  void OnItemData(Json) { OnItemsUpdated(); }
};
