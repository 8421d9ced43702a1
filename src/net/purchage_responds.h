#pragma once

#include <string>

/// A store's report about one purchase.
struct PurchageResponds {
  std::string externalUserId;
  std::string orderId;
  std::string packageName;
  std::string SKU;               // id of the store's product
  std::string developerPayload;  // id of the package in the catalogue
  std::string receipt;
  std::string token;
  std::string message;  // reason for a failure
};
