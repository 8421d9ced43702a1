#include "net/settings_table.h"

#include "engine/base/log.h"
#include "engine/base/text.h"

std::string TextOf(const Json& value) {
  switch (value.kind()) {
    case Json::Kind::Text:
      return value.As<std::string>();
    case Json::Kind::Bool:
      return BoolText(value.As<bool>());
    case Json::Kind::Whole:
      return std::to_string(value.As<int64_t>());
    case Json::Kind::Number:
      return NumberText(value.As<double>());
    default:
      return "";
  }
}

SettingsTable::SettingsTable(const Json& values, std::string source) : source_(std::move(source)) {
  for (const auto& [name, value] : values.members())
    if (value.kind() != Json::Kind::Null && !value.IsList() && !value.IsObject())
      values_[name] = value;
}
std::map<std::string, std::string> SettingsTable::Texts() const {
  std::map<std::string, std::string> texts;
  for (const auto& [name, value] : values_) texts[name] = TextOf(value);
  return texts;
}

void SettingsTable::TryGet(const std::string& name, bool& to) const {
  const Json value = Find(name);
  if (!value) return;
  const std::string word = Lower(TextOf(value));
  if (value.IsNumber()) to = value.As<double>() != 0;
  else if (word == "true" || word == "false") to = word == "true";
  else LogProblem(name, "not a boolean");
}
void SettingsTable::TryGet(const std::string& name, std::string& to) const {
  if (const Json value = Find(name)) to = TextOf(value);
}
void SettingsTable::TryGetSwitch(const std::string& name, bool& to) const {
  int number = to;
  TryGet(name, number);
  to = number == 1;
}
void SettingsTable::TryGetAddress(const std::string& name, std::string& to) const {
  std::string text;
  TryGet(name, text);
  const std::string address = SanitizeUrl(text);
  if (!address.empty()) to = address;
  else if (Has(name)) LogProblem(name, "not a web address");
}

Json SettingsTable::Find(const std::string& name) const {
  const auto value = values_.find(name);
  return value == values_.end() ? Json() : value->second;
}
void SettingsTable::LogProblem(const std::string& name, const std::string& why) const {
  LogError(source_ + ": " + name + ": " + why);
}

void GameSettings::ApplyAll(const SettingsTable& settings) {
  for (const GameSettings* room : All()) room->apply(settings);
}
