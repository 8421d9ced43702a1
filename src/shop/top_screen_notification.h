#pragma once

#include "shop/shop_data.h"
#include "ui/popups/popup_base.h"

class Label;
class Tween;

/// The argument of "TopScreenNotification". The texts are already translated.
struct TopScreenNotificationData {
  std::string topLine, bottomLine;
  bool sparkles = false;
  int shop = ShopData::CHIPS;  // the currency shop that a tap opens
};

/// A banner that slides out from under the top bar for some seconds. A tap opens a currency shop.
class TopScreenNotification : public PopupBase {
 public:
  void CustomStart(const Value& data) override;
  bool IsDialogue() const override { return false; }

 private:
  void MessageClicked();
  Routine SlideInAndOut();
  void SetShift(float y);
  Tween SlideTo(float y);

  Ref<Label> topText, bottomText;
  Ref<Object> sparkles, holder;
  int shop_ = ShopData::CHIPS;
};
