#pragma once

#include <string>

#include "shop/shop_data.h"

class Sprite;

/// Returns the name of the picture of an item; "" if the client has none.
std::string ItemPictureName(int64_t imageId);
/// Shows the item's picture, a shirt in its colour. The large version has twice the size.
void ShowItemPicture(Sprite& sprite, const ItemData& item, bool isLarge = false);
