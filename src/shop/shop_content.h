#pragma once

#include <variant>

#include "engine/data/records.h"

struct CategoryData;
struct ItemData;
struct PackageData;
struct PromoMessageData;

/// What the shop opens with: one of these lists, which may be empty.
using ShopContent = std::variant<Records<ItemData>, Records<CategoryData>, Records<PackageData>,
                                 Records<PromoMessageData>>;
