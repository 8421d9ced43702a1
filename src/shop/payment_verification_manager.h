#pragma once

#include <string>
#include <vector>

#include "engine/base/reply.h"
#include "engine/scene/manager.h"

/// Real-money purchases: for now only the device's store is started.
class PaymentVerificationManager : public Manager<PaymentVerificationManager> {
 public:
  /// Calls back with whether the store is ready.
  void InitPayments(const std::vector<std::string>& products, Reply<bool> onComplete);
  void RestorePurchases() {}
};
