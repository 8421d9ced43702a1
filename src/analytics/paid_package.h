#pragma once

#include <string>

#include "engine/data/json.h"

/// A package that the player has paid for with real money and received.
struct PaidPackage {
  std::string sku, name;
  std::string dollarPrice;  // "4.99"
  std::string receipt;
  bool isSale = false;
  Json items = Json::List();  // what the player received: "name", "type" and "amount" of each item

  // The player at the time of the purchase.
  int comfortPrice = 0, highestPricePoint = 0;  // in cents
  std::string paymentPoint = {};                // the place in the game where the purchase began
  int userSegment = 0;
  int adsShownThisSession = 0;

  double Dollars() const;
};
