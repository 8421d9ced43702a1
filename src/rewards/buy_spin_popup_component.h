#pragma once

#include "rewards/spin_records.h"
#include "ui/popups/popup_base.h"

class Label;
class LoadingIndicator;
class Sprite;

/// The offer of one spin, which the player buys, or uses if they own it. Needs a BuyButton on the
/// same object.
class BuySpinComponent : public Component {
 public:
  Event<DirectPurchaseSpinData> OnConsumeToken;

  void Setup(const DirectPurchaseSpinData& data);

 private:
  void OnCreate() override;
  void OnConsumeTokenClicked() { OnConsumeToken(data_); }

  Ref<Object> buyTokenButton, userTokenButton, Sparkles;
  Ref<Label> TxtSpinNameTitle, TxtTokenButtonLabel, TxtValueBigSpin, TxtValueSmallSpin;
  Ref<Label> firstFakeDisplayValue, seccondFakeDisplayValue, thirdFakeDisplayValue;
  Ref<Sprite> background, leftFlipper, rightFlipper;
  DirectPurchaseSpinData data_;
  bool isSpinPending_ = false;  // a spin was bought here and starts as soon as it arrives
};

/// The popup that sells a small and a big spin for real money.
class BuySpinPopupComponent : public PopupBase {
 public:
  void CustomStart(const Value& argument) override;
  void Closed() override;

 private:
  void OnCreate() override;
  void LoadOffers();
  void ShowSpinningWheelBuyButtons();
  void ConsumeToken(DirectPurchaseSpinData data);

  Ref<BuySpinComponent> blueButton, yellowButton;
  Ref<Object> Nothing;  // shown when nothing is for sale
  Ref<LoadingIndicator> loadingIndicator_;
};
