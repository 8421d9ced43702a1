#pragma once

#include <string>
#include <vector>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// What the backend says to a coupon.
struct CouponData {
  explicit CouponData(const Json& reply);

  bool Result = false;
  std::string MessageKey;  // why not
  std::vector<int64_t> ItemIds;
};

/// Redeems coupons and pays what they bring.
class CouponController : public Manager<CouponController> {
 public:
  /// Gives the id of the call.
  int RedeemCoupon(const std::string& code);
  Event<int, CouponData> OnRedeemSucces;  // the call; everything is credited
  Event<int, CouponData> OnRedeemFailed;  // the backend refuses the code

 private:
  void OnCouponClaimed(int call, const std::string& code, const Json& reply);
};
