#include "engine/data/settings.h"

#include "engine/base/log.h"
#include "engine/data/assets.h"

Json ReadSettings(const std::string& name) {
  const Json settings = Json::Parse(ReadAsset("settings/" + name + ".json").value_or(""));
  if (!settings) LogError("settings/" + name + ".json is missing or damaged");
  return settings;
}
