#include <charconv>

#include "analytics/analytics_handler.h"
#include "core/q_config.h"
#include "core/ui_tools.h"
#include "net/user_game_info.h"
#include "platform/analytics.h"
#include "rewards/ads_controller.h"
#include "shop/payment_verification_manager.h"
#include "shop/shop_controller.h"
#include "shop/shop_data.h"
#include "social/facebook_manager.h"

// What is paid with real money.

namespace {
constexpr int segmentWithoutPurchases = 4;

/// 0 for what is no number.
double DollarsOf(const std::string& price) {
  double dollars = 0;
  const char* end = price.data() + price.size();
  const auto [stop, error] = std::from_chars(price.data(), end, dollars);
  return error == std::errc() && stop == end ? dollars : 0;
}
std::string TransactionOf(const PackageData& package) { return "IAP - " + package.sku; }

Json ContentsOf(const PackageData& package) {
  Json items = Json::List();
  for (const int64_t id : package.items)
    if (const Shared<ItemData> item = ShopController::Instance().GetItem(id))
      items.Append(Json::Object({{"name", item->name}, {"type", item->type}, {"amount", 1}}));
  return Json::Object({{"items", items}});
}
Json PriceOf(const PackageData& package) {
  const int cents = UITools::ConvertVersionStringToInt(package.dollarPrice);
  return Json::Object({{"realCurrency", Json::Object({{"type", "USD"}, {"amount", cents}})}});
}
}  // namespace

void AnalyticsHandler::TrackPurchase(const PackageData& package, Text receipt, bool isSale) {
  Guarded(*this, "TrackPurchase", [&] {
    const double dollars = DollarsOf(package.dollarPrice);
    if (isWebStarted_)
      WebAnalytics::Instance().LogTransaction(package.sku, "In-Game Store", dollars, 0, 0);
    Attribution::Instance().Track("af_purchase", {{"af_revenue", package.dollarPrice},
                                                  {"af_content_type", package.name},
                                                  {"af_content_id", package.sku},
                                                  {"af_currency", "USD"}});
    FacebookManager::Instance().TrackPurchase(dollars);

    const UserGameInfo& player = UserGameInfo::Instance();
    const PaymentVerificationManager& payment = PaymentVerificationManager::Instance();
    const bool isFirst = !hasPaid_ && payment.lastUserSegment == segmentWithoutPurchases;
    hasPaid_ |= isFirst;
    Json all = Json::Object({
        {"isSale", isSale},
        {"inAppPurchaseCount", player.inAppPurchaseCount},
        {"comfortPrice", payment.lastComfortPrice},
        {"highestPricePointPurchased", payment.lastHighestPricePoint},
        {"isFirstPayment", isFirst},
        {"paymentPoint", payment.lastPaymentPoint},
        {"userSegment", payment.lastUserSegment},
        {"engagementDiscountGroup", player.engagementDiscountGroup},
        {"engagementOfferGroup", player.engagementOfferGroup},
        {"engagementPromoMessageGroup", player.engagementPromoMessageGroup},
        {"engagementBonusCollectGroup", player.engagementBonusCollectGroup},
        {"transactionName", TransactionOf(package)},
        {"productID", package.sku},
        {"packageName", package.name},
        {"buildPlatform", QConfig::Config().GetBuildPlatform()},
        {"paymentCountry", player.GetCountry()},
        {"transactionReceipt", receipt},
        {"transactionType", "PURCHASE"},
        {"productsReceived", ContentsOf(package)},
        {"transactionServer", IsKindle() ? "AMAZON" : "GOOGLE"},
        {"adsShownThisSession", AdsController::Instance().adsShownThisSession},
        {"productsSpent", PriceOf(package)},
    });
    AddTeamParameters(all);
    RecordEvent("transaction", all, true);
  });
}

AnalyticsHandler::Parameters AnalyticsHandler::RevengeParameters(Text action,
                                                                 const RevengeSpots& spots) {
  return {{"revengePopupAction", action},
          {"revengePopupPricePointSpot1", spots[0].pricePoint},
          {"revengePopupPricePointSpot2", spots[1].pricePoint},
          {"revengePopupPricePointSpot3", spots[2].pricePoint},
          {"revengePopupPackageNameSpot1", spots[0].packageName},
          {"revengePopupPackageNameSpot2", spots[1].packageName},
          {"revengePopupPackageNameSpot3", spots[2].packageName}};
}
void AnalyticsHandler::DeltaRevengeActionEvent(Text actionName, const RevengeSpots& spots) {
  Tell("revengePopupEvent", RevengeParameters(actionName, spots));
}
void AnalyticsHandler::DeltaRevengePurchaseActionEvent(Text actionName, const RevengeSpots& spots,
                                                       bool isSale, const PackageData& package) {
  const UserGameInfo& player = UserGameInfo::Instance();
  Parameters parameters = RevengeParameters(actionName, spots);
  const Parameters bought = {{"inAppPurchaseCount", player.inAppPurchaseCount},
                             {"comfortPrice", player.GetComfortPriceValue()},
                             {"transactionName", TransactionOf(package)},
                             {"packageName", package.name},
                             {"buildPlatform", QConfig::Config().GetBuildPlatform()},
                             {"paymentCountry", player.GetCountry()},
                             {"isSale", isSale},
                             {"userSegment", player.userSegment}};
  parameters.insert(parameters.end(), bought.begin(), bought.end());
  Tell("revengePopupEvent", parameters);
}
