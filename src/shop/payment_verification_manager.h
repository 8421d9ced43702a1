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

  // Where the last purchase began, and how the player stood then. Analytics want to know.
  std::string lastPaymentPoint;
  int lastUserSegment = 0, lastComfortPrice = 0, lastHighestPricePoint = 0;
};
