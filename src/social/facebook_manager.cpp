#include "social/facebook_manager.h"

#include "engine/scene/class_table.h"
#include "platform/facebook.h"

template class ClassTable<FacebookManager>;

void FacebookManager::TrackPurchase(double dollars) {
  Facebook& facebook = Facebook::Instance();
  if (facebook.initialized()) facebook.LogPurchase(dollars, "USD");
}
