#pragma once

#include <string>

#include "shop/shop_data.h"

/// Opens the shop for chips (ShopData::CHIPS) or gold above all that is open, and tells analytics
/// from where.
void OpenCurrencyShop(int shop, const std::string& place);
