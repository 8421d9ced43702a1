#include "net/properties_helper.h"

#include "engine/base/text.h"

void PropertiesHelper::Add(const std::string& key, const Json& value) {
  const auto [entry, isNew] = data_.try_emplace(key, value);
  if (isNew) return;
  entry->second = RoundToEven(entry->second.As<double>()) + RoundToEven(value.As<double>());
}
