#pragma once

#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// The backend's answer to a coupon code.
struct CouponData {
  explicit CouponData(const Json& reply);

  bool Result = false;
  std::string MessageKey;  // why the code was refused
  std::vector<int64_t> ItemIds;
};

/// Redeems coupons and credits their items.
class CouponController : public Manager<CouponController> {
 public:
  /// Returns the id of the call.
  int RedeemCoupon(const std::string& code);
  Event<int, CouponData> OnRedeemSucces;  // the call's id; the items have been credited
  Event<CouponData> OnRedeemFailed;       // the backend has refused the code

 private:
  void OnCouponClaimed(int call, const std::string& code, const Json& reply);
};
