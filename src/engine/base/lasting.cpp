#include "engine/base/lasting.h"

std::vector<std::function<void()>>& LastingValues() {
  static std::vector<std::function<void()>> all;
  return all;
}
void ClearLasting() {
  for (const auto& clear : LastingValues()) clear();
}
