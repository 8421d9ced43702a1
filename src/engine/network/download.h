#pragma once

#include <string>

#include "engine/data/bundle.h"

/// A bundle that is being downloaded. Dropping the last reference to it stops the download.
struct Download {
  double progress = 0;  // 0 to 1; also 1 after a failure
  bool isOver = false;
  Shared<Bundle> bundle;
  std::string error;  // why there is no bundle
};

/// Downloads bundles and keeps them in the player's data folder, by address and version.
namespace Downloads {
bool IsReady();
bool Has(const std::string& url, int version);
/// Loads a bundle from the data folder, otherwise from the network. It is over in a later frame.
Shared<Download> Load(const std::string& url, int version);
/// Sets after how many seconds without use a bundle is deleted; 604,800 (a week) by default.
void SetExpiry(double seconds);
void Clear();
}  // namespace Downloads
