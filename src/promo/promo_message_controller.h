#pragma once

#include "engine/data/json.h"
#include "engine/scene/manager.h"
#include "shop/shop_content.h"

/// Promotion messages, which are not shown yet.
class PromoMessageController : public Manager<PromoMessageController> {
 public:
  void Init() {}
  void SetData(const Json& /*messages*/) {}
  void CheckPromosAndAddToQueue() {}
  Records<PromoMessageData> GetPromoShopList() const { return {}; }  // those that the shop shows
};
