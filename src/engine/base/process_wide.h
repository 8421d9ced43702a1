#pragma once

#include <functional>
#include <vector>

/// Resets every ProcessWide to its first value, so that no test depends on another.
void ResetProcessWide();
std::vector<std::function<void()>>& LastingValues();

/// Static data that survives a restart of the game within one run of the program:
///
///   static inline ProcessWide<std::string> sessionId;
template <class T>
class ProcessWide {
 public:
  ProcessWide(T first = {}) : first_(first), value_(std::move(first)) {
    LastingValues().push_back([this] { value_ = first_; });
  }
  ProcessWide(const ProcessWide&) = delete;
  ProcessWide& operator=(const ProcessWide&) = delete;
  ProcessWide& operator=(T value) { return value_ = std::move(value), *this; }

  T* operator->() { return &value_; }
  T& operator*() { return value_; }

 private:
  const T first_;
  T value_;
};
