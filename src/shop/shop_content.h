#pragma once

#include <vector>

#include "engine/base/shared.h"

struct CategoryData;
struct ItemData;
struct PackageData;
struct PromoMessageData;

/// What the shop opens with: one of these lists.
struct ShopContent {
  std::vector<Shared<ItemData>> items;
  std::vector<Shared<CategoryData>> categories;
  std::vector<Shared<PackageData>> packages;
  std::vector<Shared<PromoMessageData>> promotions;
};
