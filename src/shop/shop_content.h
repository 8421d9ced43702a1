#pragma once

#include <variant>

#include "core/registered.h"
#include "engine/data/records.h"

class Object;
struct CategoryData;
struct ItemData;
struct PackageData;
struct PromoMessageData;

/// The content with which the shop opens. The list may be empty.
using ShopContent = std::variant<Records<ItemData>, Records<CategoryData>, Records<PackageData>,
                                 Records<PromoMessageData>>;

/// The shop's page of promotions, provided by the code that manages them (see core/registered.h).
struct PromotionsPage : Registered<PromotionsPage> {
  using List = Records<PromoMessageData>;

  PromotionsPage(List (*all)(), void (*show)(Object& page, const List& list))
      : all(all), show(show) {}

  List (*const all)();  // the current promotions
  void (*const show)(Object& page, const List& list);
};
