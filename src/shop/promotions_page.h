#pragma once

#include "core/brought.h"
#include "engine/data/records.h"

class Object;
struct PromoMessageData;

/// The promotions that the shop shows on a page of its own, brought along by who has them.
struct PromotionsPage : Brought<PromotionsPage> {
  using List = Records<PromoMessageData>;

  PromotionsPage(List (*all)(), void (*show)(Object& page, const List& list))
      : all(all), show(show) {}

  List (*const all)();  // now
  void (*const show)(Object& page, const List& list);
};
