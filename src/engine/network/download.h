#pragma once

#include <string>

#include "engine/data/bundle.h"

/// A bundle on its way. Letting go of it stops it.
struct Download {
  double progress = 0;  // 0 to 1; 1 when it is over, also when it failed
  bool isOver = false;
  Shared<Bundle> bundle;
  std::string error;  // why there is no bundle
};

/// Keeps downloaded bundles by address and version in the player's data folder.
namespace Downloads {
bool IsReady();
bool Has(const std::string& url, int version);
/// From the cache, else from the network; over in a later frame.
Shared<Download> Load(const std::string& url, int version);
/// A bundle that was not used for so long is deleted: 604,800 unless told.
void SetExpiry(double seconds);
void Clear();
}  // namespace Downloads
