#include "shop/payment_verification_manager.h"

#include "engine/scene/class_table.h"
#include "net/api_manager.h"

template class ClassTable<PaymentVerificationManager>;

void PaymentVerificationManager::InitPayments(const std::vector<std::string>& products,
                                              Reply<bool> onComplete) {
  ApiManagerPurchase& store = ApiManager::PurchaseAPI();
  store.OnInitCompleted.ReplaceAll(this, onComplete);
  store.Init(products);
}
