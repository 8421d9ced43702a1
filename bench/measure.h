#pragma once

#include <algorithm>
#include <chrono>
#include <vector>

/// Returns how long a call takes.
template <class Function>
double Milliseconds(Function&& function) {
  const auto start = std::chrono::steady_clock::now();
  function();
  const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
  return time.count();
}
inline double Median(std::vector<double> all) {
  const auto middle = all.begin() + long(all.size() / 2);
  std::nth_element(all.begin(), middle, all.end());
  return *middle;
}
/// Returns the median of 20 calls.
template <class Function>
double MedianMilliseconds(Function&& function) {
  std::vector<double> all;
  for (int run = 0; run < 20; ++run) all.push_back(Milliseconds(function));
  return Median(all);
}
