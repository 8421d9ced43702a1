#pragma once

#include <variant>
#include <vector>

#include "engine/base/shared.h"

struct CategoryData;
struct ItemData;
struct PackageData;
struct PromoMessageData;

template <class Record>
using Records = std::vector<Shared<Record>>;

/// What the shop opens with: one of these lists, which may be empty.
using ShopContent = std::variant<Records<ItemData>, Records<CategoryData>, Records<PackageData>,
                                 Records<PromoMessageData>>;
