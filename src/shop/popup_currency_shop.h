#pragma once

#include "engine/scene/rows.h"
#include "shop/shop_data.h"
#include "ui/popups/popup_base.h"

class ItemCurrency;
class Label;
class ScrollView;
class SpecialOfferComponent;
class Sprite;

/// The shop that sells chips or gold (its argument: ShopData::CHIPS or GOLD) for real money, the
/// largest amount first. A running special offer is placed before the row with the nearest price.
class PopupCurrencyShop : public PopupBase {
 public:
  void CustomStart(const Value& shopType) override;
  void Closed() override;

 private:
  void OnCreate() override;
  void SetupShop(int shopType);
  void RefreshShop();
  void ButtonChipsGoldToggle();
  void SetBanner();

  Ref<ScrollView> list;
  Rows<ItemCurrency> rows;
  Ref<SpecialOfferComponent> specialOffer;
  Ref<Label> title, switchLabel, bannerLabel;
  Ref<Sprite> switchIcon, bannerPicture;
  Ref<Object> BannerSide, BannerRemoveAds;
  Ref<Object> BonusCollectObject;  // the free bonus, only shown with chips
  Ref<Object> Nothing;             // the text shown when nothing is for sale
  int shopType_ = ShopData::CHIPS;
  int segment_ = -1;  // the player's segment when the rows were filled
};
