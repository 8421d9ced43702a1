#include "engine/base/process_wide.h"

std::vector<std::function<void()>>& LastingValues() {
  static std::vector<std::function<void()>> all;
  return all;
}
void ResetProcessWide() {
  for (const auto& clear : LastingValues()) clear();
}
