#pragma once

#include <map>
#include <string>

#include "core/brought.h"
#include "engine/base/parse.h"
#include "engine/data/json.h"

/// A value as text: "True", "12.5"; "" for what holds others or nothing.
std::string TextOf(const Json& value);

/// Named values by which the backend and its experiments set what they like. Each may travel as a
/// text. What can't be read is an error line and leaves things as they are.
class SettingsTable {
 public:
  /// Takes the members of an object. Errors name the source.
  SettingsTable(const Json& values, std::string source);

  bool Has(const std::string& name) const { return values_.contains(name); }
  std::map<std::string, std::string> Texts() const;

  // Each says nothing and changes nothing when the name is missing.
  template <Number T>
  void Take(const std::string& name, T& to) const {
    const Json value = Find(name);
    if (value.IsNumber()) to = value.As<T>();
    else if (value) ReadNumber(name, value, to);
  }
  void Take(const std::string& name, bool& to) const;
  void Take(const std::string& name, std::string& to) const;
  void TakeSwitch(const std::string& name, bool& to) const;  // on with 1, off with other numbers
  void TakeAddress(const std::string& name, std::string& to) const;

 private:
  Json Find(const std::string& name) const;
  template <Number T>
  void ReadNumber(const std::string& name, const Json& value, T& to) const {
    try {
      Parse(TextOf(value), to);
    } catch (const std::exception& fault) {
      Complain(name, fault.what());
    }
  }
  void Complain(const std::string& name, const std::string& why) const;

  std::map<std::string, Json> values_;
  std::string source_;
};

/// What the backend sets for all and an experiment for some: ways through the game, ads, the
/// doubled experience. The room that takes some of them brings this along.
struct GameSettings : Brought<GameSettings> {
  GameSettings(void (*take)(const SettingsTable&)) : take(take) {}
  static void TakeAll(const SettingsTable& settings);

  void (*const take)(const SettingsTable&);
};
