#pragma once

#include <map>
#include <string>

#include "engine/data/json.h"

/// A set of named values.
class PropertiesHelper {
 public:
  void Set(const std::string& key, const Json& value) { data_[key] = value; }
  /// Adds a number to the stored one; both are rounded to whole numbers.
  void Add(const std::string& key, const Json& value);
  void RemoveVariable(const std::string& key) { data_.erase(key); }
  void ClearData() { data_.clear(); }
  const std::map<std::string, Json>& getData() const { return data_; }

 private:
  std::map<std::string, Json> data_;
};
