#pragma once

#include "localserver/backend.h"

// The catalogue is in seed/shop.json; journeys can change it. The "items" of a player hold how many
// they own of each, by item id.

// These return none if there is no such item or package.
Json CatalogueItem(const Backend& backend, int64_t itemId);
Json CataloguePackage(const Backend& backend, int64_t packageId);
/// Returns the item's sale that is running for the player at the given time, or none.
Json RunningSale(const Backend& backend, const Player& player, int64_t itemId, double time);

int64_t OwnedItems(const Player& player, int64_t itemId);
void GiveItem(Backend& backend, Player player, int64_t itemId);
void TakeItem(Player player, int64_t itemId);
/// Gives an item as the client credits it: chips, gold or the item itself.
void CreditItem(Backend& backend, Player player, int64_t itemId);
/// Gives a player the default clothes for what their outfit lacks.
void DressNewcomer(const Backend& backend, Player player);

/// Returns whether a package contains a hat, shirt or pin that the player owns already.
bool HasOwnedClothes(const Backend& backend, const Player& player, int64_t packageId);
/// Returns all packages as the client reads them.
Json PackageList(const Backend& backend);
/// Adds what is sold for real money to the game data.
void AddPackages(const Backend& backend, Json gameData);
