#include "net/promo_message_service.h"

PromoMessageService::PromoMessageService() {
  On("GetOfferById", OnGetOfferById);
  On("CheckForOffers", OnCheckForOffers);
}

int PromoMessageService::SendStartPromoTimer(int64_t messageId) {
  return Call("v1.0/PromotionMessage/start-cooldown.json", {{"messageId", messageId}});
}
int PromoMessageService::SendCooldownZero(int64_t messageId) {
  return Call("v1.0/PromotionMessage/start-cooldown.json",
              {{"messageId", messageId}, {"cooldown", 0}});
}
int PromoMessageService::getOfferById(int64_t offerId) {
  return Call("v1.0/Offer/get-offer-by-id.json", {{"offerId", offerId}});
}
int PromoMessageService::CheckForOffers() { return Call("v1.0/Offer/check-for-offers.json"); }
