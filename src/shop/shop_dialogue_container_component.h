#pragma once

#include "shop/shop_content.h"
#include "ui/popups/popup_base.h"

/// The shop's screen, which is still empty.
class ShopDialogueContainerComponent : public PopupBase {
 public:
  Event<> OnCloseMenu;

  void OpenShop(const Records<ItemData>& /*items*/, int64_t /*tagId*/ = 24) {}
  void OpenShop(const Records<CategoryData>& /*categories*/) {}
  void OpenShop(const Records<PackageData>& /*packages*/) {}
  void OpenShop(const Records<PromoMessageData>& /*promotions*/) {}
  void OpenShopWithCatTag(int64_t /*tagId*/) {}
};
