#pragma once

#include "engine/scene/rows.h"
#include "shop/shop_data.h"
#include "ui/popups/popup_base.h"

class Button;
class BuyButton;
class Gradient;
class Label;
class RemotePicture;
class Sprite;
struct SpecialOfferData;

/// One item of a special offer.
class SpecialOfferItemDisplay : public Component {
 public:
  void Init(const ItemData& item);
  void ShowPlus(bool show) { plusIcon->SetActive(show); }

 private:
  Ref<RemotePicture> image;
  Ref<Label> valueText;
  Ref<Object> background, plusIcon;
};

/// A special offer with its items, its price and the time left, in the currency shop or in a popup
/// of its own.
class SpecialOfferComponent : public Component {
 public:
  static constexpr int popupShopType = 3;  // the shopType of an offer in its own popup

  void Init(const Shared<SpecialOfferData>& offer, int shopType);

 private:
  void OnCreate() override;
  void OnFrame() override;
  void AnimateBackground();
  void CompletePurchase();
  void ReportToAnalytics(const char* action) const;

  Ref<Label> txtTitle, txtSubtitle, txtTimer, txtValue;
  Ref<Gradient> background;
  Ref<Sprite> hands;   // the clock next to the time left
  Ref<Sprite> ground;  // gives texts outside the gradient the same background colour
  Ref<RemotePicture> fullImage;
  Rows<SpecialOfferItemDisplay> items;
  Rows<SpecialOfferItemDisplay> bigItem;    // shows a single item larger; optional
  bool swapsColors = false, glows = false;  // endless animations of the background
  Ref<Button> BuyButtonArea;
  Ref<BuyButton> button_;
  Shared<SpecialOfferData> offer_;
  int shopType_ = 0;
};

/// A popup with one special offer, its argument.
class SpecialOfferPopup : public PopupBase {
 public:
  void CustomStart(const Value& offer) override;

 private:
  Ref<SpecialOfferComponent> specialOffer;
};
