#pragma once

#include <string>

/// What a store tells of one purchase.
struct PurchageResponds {
  std::string externalUserId;
  std::string orderId;
  std::string packageName;
  std::string SKU;               // the store's product
  std::string developerPayload;  // the package of the catalogue
  std::string receipt;
  std::string token;
  std::string message;  // why it failed
};
