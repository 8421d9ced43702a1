#pragma once

#include "engine/data/records.h"
#include "engine/scene/rows.h"

class PromoMessage;
struct PromoMessageData;

/// The page of promotions in the shop. When the last one is sold, the shop shows its first page.
class ShopPromotions : public Component {
 public:
  void Show(const Records<PromoMessageData>& list);

 private:
  void OnCreate() override;

  Rows<PromoMessage> promotions;
};
