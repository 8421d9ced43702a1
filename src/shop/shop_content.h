#pragma once

#include <variant>

#include "core/brought.h"
#include "engine/data/records.h"

class Object;
struct CategoryData;
struct ItemData;
struct PackageData;
struct PromoMessageData;

/// What the shop opens with: one of these lists, which may be empty.
using ShopContent = std::variant<Records<ItemData>, Records<CategoryData>, Records<PackageData>,
                                 Records<PromoMessageData>>;

/// The promotions that the shop shows on a page of its own, brought along by who has them.
struct PromotionsPage : Brought<PromotionsPage> {
  using List = Records<PromoMessageData>;

  PromotionsPage(List (*all)(), void (*show)(Object& page, const List& list))
      : all(all), show(show) {}

  List (*const all)();  // now
  void (*const show)(Object& page, const List& list);
};
