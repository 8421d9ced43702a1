#pragma once

#include "engine/scene/manager.h"

/// Video ads. There are none yet; the settings wait for them.
class AdsController : public Manager<AdsController> {
 public:
  bool showAds = false;
  int maxImpressions = 0;
  int64_t adShowCooldown = 60;  // seconds
  int64_t adShowBuyoffPopupCooldown = 3600;
  int adsShownThisSession = 0;

  void InitSDK() {}
  bool TryToSetDynamicIncentivizeAd() { return false; }  // says whether one is shown
  bool IsShowingAds() const { return false; }  // to this player
};
