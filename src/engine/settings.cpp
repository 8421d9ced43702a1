#include "engine/settings.h"

#include <fstream>
#include <iterator>

#include "engine/assets.h"
#include "engine/log.h"

Json ReadSettings(const std::string& name) {
  std::ifstream file(AssetPath("settings/" + name + ".json"));
  const std::string text{std::istreambuf_iterator<char>(file), {}};
  const Json settings = Json::Parse(text);
  if (!settings) LogError("settings/" + name + ".json is missing or no JSON");
  return settings;
}
