#include "promo/claim_coupon_popup.h"

#include "engine/input/text_field.h"
#include "engine/scene/class_table.h"
#include "engine/text/label.h"
#include "ui/loading/loading_indicator.h"

template class ClassTable<ClaimCouponPopup, Field<&ClaimCouponPopup::CodeInput>,
                          Field<&ClaimCouponPopup::WarningLabel>, Field<&ClaimCouponPopup::Waiting>,
                          Tap<&ClaimCouponPopup::ButtonClaimPressed>>;

void ClaimCouponPopup::OnCreate() {
  CouponController& coupons = CouponController::Instance();
  coupons.OnRedeemSucces.Add(this, [this](int, const CouponData&) { CodeInput->SetValue(""); });
  coupons.OnRedeemFailed.Add(
      this, [this](int, const CouponData& coupon) { WarningLabel->SetKey(coupon.MessageKey); });
}
void ClaimCouponPopup::CustomStart(const Value& argument) {
  if (const auto code = argument.As<std::string>(); !code.empty()) CodeInput->SetValue(code);
  WarningLabel->SetText("");
}
void ClaimCouponPopup::ButtonClaimPressed() {
  if (Waiting->IsLoading()) return;
  WarningLabel->SetText("");
  if (!CodeInput->value().empty())
    Waiting->StartLoading(CouponController::Instance().RedeemCoupon(CodeInput->value()));
}
