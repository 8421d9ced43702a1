#pragma once

#include <map>
#include <string>

#include "engine/data/json.h"

/// Values by name.
class PropertiesHelper {
 public:
  void Set(const std::string& key, const Json& value) { data_[key] = value; }
  /// To the number that is there, in whole numbers.
  void Add(const std::string& key, const Json& value);
  void RemoveVariable(const std::string& key) { data_.erase(key); }
  void ClearData() { data_.clear(); }
  const std::map<std::string, Json>& getData() const { return data_; }

 private:
  std::map<std::string, Json> data_;
};
