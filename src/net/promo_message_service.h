#pragma once

#include "net/base_service.h"

/// Cooldowns of promotions, and special offers.
class PromoMessageService : public BaseService {
 public:
  PromoMessageService();

  Event<Json> OnGetOfferById;
  Event<Json> OnCheckForOffers;

  int SendStartPromoTimer(int64_t messageId);
  int SendCooldownZero(int64_t messageId);
  int getOfferById(int64_t offerId);
  int CheckForOffers();
};
