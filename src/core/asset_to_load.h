#pragma once

#include <string>

/// The address and version of a bundle of downloaded assets.
struct AssetToLoad {
  int version = 0;
  std::string identifier;
  std::string url;
};
