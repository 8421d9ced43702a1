#include "engine/base/process_wide.h"

#include <vector>

namespace {
std::vector<std::function<void()>>& Resets() {
  static std::vector<std::function<void()>> all;
  return all;
}
}  // namespace

void ResetProcessWide() {
  for (const auto& reset : Resets()) reset();
}
void AddProcessWideReset(std::function<void()> reset) { Resets().push_back(std::move(reset)); }
