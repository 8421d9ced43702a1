#pragma once

#include "net/api_proxy.h"

/// The adapter to the device's own store.
class StoreApiProxy : public ApiProxy {
 public:
  void Init() override;
  std::string PurchaseGetLocalizedPrice(const std::string& itemId) override;
  void PurchaseShowMessage(const std::string& title, const std::string& message) override;
  void PurchaseInit(const std::vector<std::string>& products) override;
  void PurchaseBuyItem(const std::string& itemId, const std::string& extraData) override;
  void Consume(const std::string& orderId) override;
};
