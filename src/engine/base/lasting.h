#pragma once

#include <functional>
#include <vector>

/// Resets every Lasting to its first value, so that no test depends on another.
void ClearLasting();
std::vector<std::function<void()>>& LastingValues();

/// Static data that survives a restart of the game within one run of the program:
///
///   static inline Lasting<std::string> sessionId;
template <class T>
class Lasting {
 public:
  Lasting(T first = {}) : first_(first), value_(std::move(first)) {
    LastingValues().push_back([this] { value_ = first_; });
  }
  Lasting(const Lasting&) = delete;
  Lasting& operator=(const Lasting&) = delete;
  Lasting& operator=(T value) { return value_ = std::move(value), *this; }

  T* operator->() { return &value_; }
  T& operator*() { return value_; }

 private:
  const T first_;
  T value_;
};
