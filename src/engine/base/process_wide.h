#pragma once

#include <functional>
#include <utility>

/// Resets every ProcessWide to its first value, so that no test depends on another.
void ResetProcessWide();
/// Adds a function that ResetProcessWide calls.
void AddProcessWideReset(std::function<void()> reset);

/// Static data that survives a restart of the game within one run of the program:
///
///   static inline ProcessWide<std::string> sessionId;
template <class T>
class ProcessWide {
 public:
  ProcessWide(T first = {}) : first_(first), value_(std::move(first)) {
    AddProcessWideReset([this] { value_ = first_; });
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
