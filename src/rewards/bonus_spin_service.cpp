#include "rewards/bonus_spin_service.h"

BonusSpinService::BonusSpinService() {
  On("GetBonusSpinInfo", OnSpinDataReceived);
  On("DoSpin", OnSpinStart);
  On("ConsumeToken", OnConsumeSpinToken);
  On("GetDirectPurchaseSpinConfig", OnGetDirectPurchaseSpinConfig);
}

int BonusSpinService::GetSpinInfo() { return Call("v1.0/BonusSpin/get-bonus-spin-info.json"); }
int BonusSpinService::DoSpin() {
  return Call("v1.0/BonusSpin/do-spin.json", {}, {.isTransaction = true});
}
int BonusSpinService::GetDirectPurchaseSpinConfig() {
  return Call("v1.0/BonusSpin/get-direct-purchase-spin-config.json");
}
int BonusSpinService::ConsumeSpinToken(int64_t itemId) {
  return Call("v1.0/BonusSpin/consume-token.json", {{"itemId", itemId}}, {.isTransaction = true});
}
