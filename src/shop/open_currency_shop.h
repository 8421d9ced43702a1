#pragma once

#include <string>

#include "shop/shop_data.h"

/// Opens the shop for chips (ShopData::CHIPS) or gold (ShopData::GOLD) above everything else.
/// `place` tells analytics what opened it.
void OpenCurrencyShop(int shop, const std::string& place);
