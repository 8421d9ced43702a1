#pragma once

#include <string>

#include "engine/data/json.h"

/// A package that was paid with real money, and credited.
struct PaidPackage {
  std::string sku, name;
  std::string dollarPrice;  // "4.99"
  std::string receipt;
  bool isSale = false;
  Json items = Json::List();  // what the player got: "name", "type" and "amount" of each

  // The player as he was when he paid.
  int comfortPrice = 0, highestPricePoint = 0;  // in cents
  std::string paymentPoint = {};                // where he pressed
  int userSegment = 0;
  int adsShownThisSession = 0;

  double Dollars() const;
};
