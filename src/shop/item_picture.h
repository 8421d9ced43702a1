#pragma once

#include <string>

#include "shop/shop_data.h"

class Sprite;

/// The picture of an item that is worn, opened or redeemed; "" when the client has none.
std::string ItemPictureName(int64_t imageId);
/// Shows it, a shirt in its colour. The large one has twice the size.
void ShowItemPicture(Sprite& sprite, const ItemData& item, bool isLarge = false);
