#pragma once

#include "net/base_service.h"

/// Backend calls for special offers and the cooldowns of promotions.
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
