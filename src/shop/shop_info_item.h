#pragma once

#include "engine/scene/object.h"
#include "shop/shop_data.h"

class Label;
class Sprite;

/// An item in the shop: its picture, its name and its state for the player, such as locked, worn,
/// owned or for sale. In inventory mode, for the hat selection, owned hats can be put on.
class ShopInfoItem : public Component {
 public:
  Event<int64_t> OnSelected;  // in inventory mode: the player puts it on

  void UpdateButton(const Shared<ItemData>& item, bool inventoryMode);
  /// Shows whether the player wears the item.
  void ToggleInUse(bool on);
  const Shared<ItemData>& item() const { return item_; }

 private:
  void OnCreate() override;
  void Refresh();
  void ShowRibbon(const Shared<DiscountData>& sale);
  void ShowState(const Shared<DiscountData>& sale);
  void ShowPrice(const Shared<DiscountData>& sale);
  void ShowOwned(const char* key, bool isWorn);
  void ShowDescription();
  void CloseDescription() { DescriptionInfo->SetActive(false); }
  void BuyWithChipsPressed() { Buy("chips"); }
  void BuyWithGoldPressed() { Buy("gold"); }
  void Buy(const std::string& currency);
  void EquipItemPressed();
  void PreviewPressed() { CallUpwards("OpenPreviewWindow", *this); }

  Ref<Sprite> ItemSprite, Head;
  Ref<Label> TitleLabel, subText, levelLabel, discountLabel, dealLabel, DescriptionInfoLabel,
      aboutLabel;
  Ref<Object> Lock, Discount, Collectable, MostSold, DescriptionInfo, Owned, wornMark, Preview;
  Ref<Object> ButtonOwned, ButtonBuyWithChips, ButtonBuyWithGold, ButtonBuyWithChipsSale,
      ButtonBuyWithGoldSale;
  Shared<ItemData> item_;
  bool isLarge = false;  // shows a picture of twice the size, and what a chest or token is for
  bool inventoryMode_ = false;
};
