#pragma once

#include <string>

/// Where a bundle of downloaded assets comes from.
struct AssetToLoad {
  int version = 0;
  std::string identifier;
  std::string url;
};
