#include "shop/ads_controller.h"

#include <utility>

#include "analytics/analytics_handler.h"
#include "core/top_bar_controller.h"
#include "engine/data/settings.h"
#include "engine/scene/class_table.h"
#include "net/settings_table.h"
#include "net/time_manager.h"
#include "net/user_game_info.h"
#include "ui/popups/popup_manager.h"

class RemoveAdsPopup;

template class ClassTable<AdsController>;

namespace {
const GameSettings settingsOfAds{[](const SettingsTable& settings) {
  AdsController& ads = AdsController::Instance();
  settings.TryGet("showAds", ads.showAds);
  settings.TryGet("maxImpressions", ads.maxImpressions);
  settings.TryGet("adShowCooldown", ads.adShowCooldown);
  settings.TryGet("adShowBuyoffPopupCooldown", ads.adShowBuyoffPopupCooldown);
}};
}  // namespace

void AdsController::InitSDK() {
  VideoAds& ads = VideoAds::Instance();
  ads.OnState.Add(this, &AdsController::OnState);
  ads.Start(ReadSettings("offers").Get("videoAdsKey", ""));
  if (IsShowingAds()) Fetch(Kind::Plain);
}
bool AdsController::IsShowingAds() const {
  constexpr int segmentWithAds = 3;
  return showAds && UserGameInfo::Instance().userSegment == segmentWithAds;
}

void AdsController::FetchIncentivized() {
  if (!VideoAds::Instance().IsAvailable(Kind::Rewarded)) Fetch(Kind::Rewarded);
}
void AdsController::ShowIncentivizedVideoAd(const std::string& tag) {
  ShowOrFetch(Kind::Rewarded, tag);
}
void AdsController::ShowVideoAd(const std::string& tag) { ShowOrFetch(Kind::Plain, tag); }
void AdsController::ShowOrFetch(Kind kind, const std::string& tag) {
  PendingAd& pendingAd = pendingAds_[size_t(kind)];
  pendingAd.tag = tag;
  pendingAd.showWhenLoaded = !VideoAds::Instance().IsAvailable(kind);
  if (pendingAd.showWhenLoaded) Fetch(kind);
  else VideoAds::Instance().Show(kind, tag);
}
void AdsController::Fetch(Kind kind) {
  PendingAd& pendingAd = pendingAds_[size_t(kind)];
  if (std::exchange(pendingAd.isFetching, true)) return;
  const bool isPreload = kind == Kind::Plain && pendingAd.tag.empty();
  VideoAds::Instance().Fetch(kind, isPreload ? VIDEO_SEGMENT_3_TAG : pendingAd.tag);
}

bool AdsController::TryToSetDynamicIncentivizeAd() {
  const double now = TimeManager::Instance().getUnixTimeSeconds();
  if (!IsShowingAds() || now - lastTimeAdShown_ < double(adShowCooldown) ||
      adsShownThisSession >= maxImpressions)
    return false;
  if (now - lastTimeRemoveAdPopupShown_ > double(adShowBuyoffPopupCooldown)) {
    showRemoveAdsPopup_ = true;
    lastTimeRemoveAdPopupShown_ = now;
  }
  ++adsShownThisSession;
  lastTimeAdShown_ = now;
  SetLoading(true);
  ShowVideoAd(VIDEO_SEGMENT_3_TAG);
  return true;
}

void AdsController::OnState(Kind kind, std::string state, std::string) {
  PendingAd& pendingAd = pendingAds_[size_t(kind)];
  const bool isPlain = kind == Kind::Plain;
  if (state == "failed" || state == "fetch_failed") {
    pendingAd.isFetching = pendingAd.showWhenLoaded = false;
    if (isPlain) SetLoading(false);
    OnFetchFailed();
    if (!isPlain) SetAvailable(false);
  } else if (state == "available") {
    pendingAd.isFetching = false;
    SetAvailable(true);
    if (std::exchange(pendingAd.showWhenLoaded, false))
      VideoAds::Instance().Show(kind, pendingAd.tag);
    OnAvailable();
  } else if (state == "incentivized_result_complete") {
    OnIncentivizedResultComplete(pendingAd.tag);
  } else if (state == "incentivized_result_incomplete") {
    OnIncentivizedResultIncomplete();
  } else if (state == "show" && isPlain) {
    AnalyticsHandler::Instance().DeltaShowNormalAd();
    SetLoading(false);
    if (std::exchange(showRemoveAdsPopup_, false))
      PopupManager::Instance().Open(popupOf<RemoveAdsPopup>);
  }
}
void AdsController::SetAvailable(bool available) {
  adsAvailable_ = available;
  onAdsAvailableStateChanged();
}
/// Other code may need the overlay as well, so only this controller's own request is withdrawn.
void AdsController::SetLoading(bool on) {
  if (std::exchange(isLoading_, on) != on) TopBarController::Instance().ToggleLoading(on);
}
