#include "net/api_proxy.h"

#include "engine/base/text.h"
#include "engine/scene/class_table.h"

template class ClassTable<ApiProxy>;

std::string ApiProxy::GetSettingsValue(const std::string& key) const {
  for (const KeyValuePair& setting : apiSettings)
    if (Lower(setting.key) == Lower(key)) return setting.value;
  return key;
}
