#include "start/rs_load.h"

#include <utility>

#include "accounts/connect_provider_controller.h"
#include "accounts/facebook_manager.h"
#include "analytics/analytics_handler.h"
#include "core/q_config.h"
#include "engine/base/text.h"
#include "engine/network/download.h"
#include "engine/scene/class_table.h"
#include "hints/hints_controller.h"
#include "net/user_game_info.h"
#include "platform/games_services.h"
#include "progress/unlocked_feature_controller.h"
#include "promo/promo_message_controller.h"
#include "rewards/spinning_wheel_controller.h"
#include "shop/ads_controller.h"
#include "shop/payment_verification_manager.h"
#include "social/referral_controller.h"
#include "start/rs_nav_map.h"
#include "teams/social_layer_controller.h"
#include "ui/application_manager.h"
#include "ui/asset_bundle_controller.h"
#include "ui/sound_engine.h"
#include "world/big_win_event_controller.h"
#include "world/player_navigation_controller.h"

template class ClassTable<RS_Load>;

namespace {
constexpr double bundleExpirySeconds =
    604800;  // seconds; bundles that are unused for longer are deleted

/// Signs in returning players without asking, if they agreed earlier or were never asked.
void SignInToGamesServices() {
  if (UserGameInfo::Instance().isNew() || IsKindle()) return;
  Json general = UserGameInfo::Instance().getUserData("general");
  const bool ask = general.Get("askGPGS", true);
  GamesServices& services = GamesServices::Instance();
  if ((!ask && !general.Get("gameCenterLogin", false)) || services.signedIn()) return;
  if (ask) general.Add("askGPGS", false);
  services.SignIn(true, {});
}

void AskForPushMessages() {
  ApplicationManager& application = ApplicationManager::Instance();
  if (!IsKindle() && application.PushPopupAllowed(ApplicationManager::GENERAL_PUSH))
    application.RegisterForPushNotification();
}

void RegisterBundles() {
  const BaseConfig& config = QConfig::Config();
  Downloads::SetExpiry(bundleExpirySeconds);
  if (config.cleanCache) Downloads::Clear();
  if (!config.dynamicAssets) return;
  for (const AssetToLoad& asset : UserGameInfo::Instance().assetList)
    AssetBundleController::AddSource(WithoutBackslashes(asset.url), asset.version);
}

void ReportLoadingStart() {
  AnalyticsHandler& analytics = AnalyticsHandler::Instance();
  analytics.DeltaLoadingContent("loadingStart", 0, false);
  analytics.DeltaApplicationEvent("Start Loading Content", "startupFlow");
}
void ReportRetention() {
  const UserGameInfo& player = UserGameInfo::Instance();
  AnalyticsHandler& analytics = AnalyticsHandler::Instance();
  analytics.AppsflyerCheck3DRetention(player.AccountCreatedAt);
  analytics.AppsflyerCheckFirstDayRetention3thLogin(player.AccountCreatedAt, player.loginCount);
}
}  // namespace

void RS_Load::OnStart() {
  using Navigation = PlayerNavigationController;
  Navigation::Instance().loadingAndLoginComponent->OnLoadingDone.Add(this, &RS_Load::OnLoaded);
  RunSteps(*this, {{"navigation", [] { Navigation::SetState(Navigation::STATE::LOAD_GAME); }},
                   {"games services", SignInToGamesServices},
                   {"sound events", SoundEngine::SendAnalyticsEvent},
                   {"music", [] { SoundEngine::PlayMusicFromResource("main_theme"); }},
                   {"push messages", AskForPushMessages},
                   {"bundle sources", RegisterBundles},
                   {"analytics", ReportLoadingStart},
                   {"bundles", [] { AssetBundleController::PreloadAll(); }},
                   {"purchases", [] { PaymentVerificationManager::Instance().RestorePurchases(); }},
                   {"retention", ReportRetention},
                   {"ads", [] { AdsController::Instance().InitSDK(); }},
                   {"big wins", [] { BigWinEventController::Instance().Init(); }},
                   {"promotions", [] { PromoMessageController::Instance().Init(); }},
                   {"unlocked features", [] { UnlockedFeatureController::Instance().Init(); }},
                   {"referrals", [] { ReferralController::Instance().Init(); }},
                   {"wheel", [] { SpinningWheelController::Instance().Init(); }},
                   {"social zone",
                    [] { SocialLayerController::Instance().ConnectToSocialLayerServer(); }}});
}

/// Called when the loading screen has finished. Bundles may still be loading in the background.
void RS_Load::OnLoaded() {
  if (std::exchange(isLoaded_, true)) return;
  RunSteps(*this,
           {{"analytics",
             [] {
               AnalyticsHandler::Instance().DeltaApplicationEvent("Start Loading Content Complete",
                                                                  "startupFlow");
             }},
            {"facebook", [] { FacebookManager::Instance().CallFBInit(); }},
            {"tutorial", [] { HintsController::Instance().StartTutorial(); }},
            {"accounts", [] { ConnectProviderController::Instance().InitPrelaunchActions(); }}});
  nextState = &componentClass<RS_NavMap>;
  GoNext();
}
