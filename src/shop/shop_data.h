#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// One thing of the shop's catalogue.
struct ItemData {
  std::string type, name;
};

/// What is sold for money.
struct PackageData {
  std::string name;
  std::string sku;          // the store's product
  std::string dollarPrice;  // "4.99"
  std::vector<int64_t> items;
};
