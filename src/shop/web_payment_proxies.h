#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "net/api_proxy.h"
#include "platform/facebook.h"

/// Payments through the web page that embeds the game. The page takes the payment, then calls
/// PaymentVerificationManager::StartPollingForPaymentComplete.
class PagePaymentProxy : public ApiProxy {
 public:
  void PurchaseInit(const std::vector<std::string>& products) override;
  void PurchaseBuyItem(const std::string& itemId, const std::string& packageId) override;
};

/// Payments through Steam, which asks the player once the backend has announced the payment.
class SteamPaymentProxy : public ApiProxy {
 public:
  void PurchaseBuyItem(const std::string& itemId, const std::string& packageId) override;
};

/// Payments through Facebook's dialogue. A product is identified by the URL of its page, which
/// lists its prices.
class FacebookPaymentProxy : public ApiProxy {
 public:
  void PurchaseInit(const std::vector<std::string>& products) override;
  std::string PurchaseGetLocalizedPrice(const std::string& itemId) override;
  void PurchaseBuyItem(const std::string& itemId, const std::string& packageId) override;

 private:
  using Prices = std::map<std::string, double>;  // by currency
  void StorePrices(const std::string& product, const Prices& prices);
  void ReportReady();
  void OnPaid(const std::string& product, const std::string& packageId,
              const FacebookResult& result);

  std::string currency_ = "USD";  // the player's currency
  std::map<std::string, Prices> products_;
  std::set<std::string> pendingPages_;  // product pages still being downloaded
};

/// Reads the prices by currency from a product's page, on which each amount is followed by its
/// currencies.
std::map<std::string, double> ParsePrices(const std::string& page);

/// A screen that tries Facebook's dialogue with test products: --show practice/PaymentTest.
class FacebookIAPTestGUI : public Component {
 private:
  void PurchaseCurrency() { TestPayment(0); }
  void PurchaseItem() { TestPayment(1); }
  void PurchaseNotAvailableItem() { TestPayment(2); }
  void TestPayment(size_t which);
};
