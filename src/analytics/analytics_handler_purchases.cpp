#include "analytics/analytics_handler.h"
#include "analytics/paid_package.h"
#include "core/q_config.h"
#include "core/ui_tools.h"
#include "net/user_game_info.h"
#include "platform/analytics.h"

// Purchases with real money.

namespace {
constexpr int segmentWithoutPurchases = 4;

std::string TransactionOf(const std::string& sku) { return "IAP - " + sku; }
Json PriceOf(const PaidPackage& purchase) {
  const int cents = UITools::ConvertVersionStringToInt(purchase.dollarPrice);
  return Json::Object({{"realCurrency", Json::Object({{"type", "USD"}, {"amount", cents}})}});
}
}  // namespace

/// Returns 0 if the price isn't a number.
double PaidPackage::Dollars() const { return ParseNumber<double>(dollarPrice).value_or(0); }

void AnalyticsHandler::TrackPurchase(const PaidPackage& purchase) {
  CallGuarded(*this, "TrackPurchase", [&] {
    if (isWebStarted_)
      WebAnalytics::Instance().LogTransaction(purchase.sku, "In-Game Store", purchase.Dollars(), 0,
                                              0);
    Attribution::Instance().Track("af_purchase", {{"af_revenue", purchase.dollarPrice},
                                                  {"af_content_type", purchase.name},
                                                  {"af_content_id", purchase.sku},
                                                  {"af_currency", "USD"}});

    const UserGameInfo& player = UserGameInfo::Instance();
    const bool isFirst = !hasPaid_ && purchase.userSegment == segmentWithoutPurchases;
    hasPaid_ |= isFirst;
    Json all = Json::Object({
        {"isSale", purchase.isSale},
        {"inAppPurchaseCount", player.inAppPurchaseCount},
        {"comfortPrice", purchase.comfortPrice},
        {"highestPricePointPurchased", purchase.highestPricePoint},
        {"isFirstPayment", isFirst},
        {"paymentPoint", purchase.paymentPoint},
        {"userSegment", purchase.userSegment},
        {"engagementDiscountGroup", player.engagementDiscountGroup},
        {"engagementOfferGroup", player.engagementOfferGroup},
        {"engagementPromoMessageGroup", player.engagementPromoMessageGroup},
        {"engagementBonusCollectGroup", player.engagementBonusCollectGroup},
        {"transactionName", TransactionOf(purchase.sku)},
        {"productID", purchase.sku},
        {"packageName", purchase.name},
        {"buildPlatform", QConfig::Config().GetBuildPlatform()},
        {"paymentCountry", player.GetCountry()},
        {"transactionReceipt", purchase.receipt},
        {"transactionType", "PURCHASE"},
        {"productsReceived", Json::Object({{"items", purchase.items}})},
        {"transactionServer", IsKindle() ? "AMAZON" : "GOOGLE"},
        {"adsShownThisSession", purchase.adsShownThisSession},
        {"productsSpent", PriceOf(purchase)},
    });
    OnAddTeamParameters(all, true);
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
  Report("revengePopupEvent", RevengeParameters(actionName, spots));
}
void AnalyticsHandler::DeltaRevengePurchaseActionEvent(Text actionName, const RevengeSpots& spots,
                                                       bool isSale, Text packageName, Text sku) {
  const UserGameInfo& player = UserGameInfo::Instance();
  Parameters parameters = RevengeParameters(actionName, spots);
  const Parameters bought = {{"inAppPurchaseCount", player.inAppPurchaseCount},
                             {"comfortPrice", player.GetComfortPriceValue()},
                             {"transactionName", TransactionOf(sku)},
                             {"packageName", packageName},
                             {"buildPlatform", QConfig::Config().GetBuildPlatform()},
                             {"paymentCountry", player.GetCountry()},
                             {"isSale", isSale},
                             {"userSegment", player.userSegment}};
  parameters.insert(parameters.end(), bought.begin(), bought.end());
  Report("revengePopupEvent", parameters);
}
