#include "engine/settings.h"

#include "engine/assets.h"
#include "engine/log.h"

Json ReadSettings(const std::string& name) {
  const Json settings = Json::Parse(ReadAsset("settings/" + name + ".json").value_or(""));
  if (!settings) LogError("settings/" + name + ".json is missing or no JSON");
  return settings;
}
