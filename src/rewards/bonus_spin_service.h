#pragma once

#include "net/base_service.h"

/// Backend calls for the bonus wheel.
class BonusSpinService : public BaseService {
 public:
  BonusSpinService();

  Event<Json> OnSpinDataReceived;
  Event<Json> OnSpinStart;
  Event<Json> OnConsumeSpinToken;
  Event<Json> OnGetDirectPurchaseSpinConfig;

  int GetSpinInfo();
  int DoSpin();
  int GetDirectPurchaseSpinConfig();
  int ConsumeSpinToken(int64_t itemId);
};
