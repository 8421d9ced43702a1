#pragma once

#include "shop/shop_content.h"
#include "ui/popups/popup_base.h"

/// The shop's screen, which is still empty.
class ShopDialogueContainerComponent : public PopupBase {
 public:
  Event<> OnCloseMenu;

  void OpenShop(const std::vector<Shared<ItemData>>& /*items*/, int /*tagId*/) {}
  void OpenShop(const std::vector<Shared<CategoryData>>& /*categories*/) {}
  void OpenShop(const std::vector<Shared<PackageData>>& /*packages*/) {}
  void OpenShop(const std::vector<Shared<PromoMessageData>>& /*promotions*/) {}
  void OpenShopWithCatTag(int /*tagId*/) {}
};
