#pragma once

#include <string>

#include "engine/data/store.h"

/// An option of the player, 0 or 1, kept in the store.
class StoredOption {
 public:
  StoredOption(std::string key, int fallback)
      : key_(std::move(key)), value_(Store::GetInt(key_, fallback)) {}

  int value() const { return value_; }
  bool IsOn() const { return value_ > 0; }
  void Toggle() {
    value_ = value_ == 1 ? 0 : 1;
    Store::SetInt(key_, value_);
    Store::Save();
  }

 private:
  std::string key_;
  int value_;
};
