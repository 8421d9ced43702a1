#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/parse.h"

/// A tree of JSON. Copying shares the tree, Clone() copies it. Members keep their order, whole
/// numbers are exact to 64 bits. What is absent reads as none, which is false in a condition.
class Json {
 public:
  enum class Kind { None, Null, Bool, Whole, Number, Text, List, Object };

  Json() = default;  // none
  Json(bool value);
  Json(std::integral auto value) : Json(Kind::Whole, int64_t(value)) {}
  Json(double value);
  Json(const char* value) : Json(std::string(value)) {}
  Json(std::string value);
  static Json Null();
  static Json List(std::vector<Json> items = {});
  static Json Object(std::vector<std::pair<std::string, Json>> members = {});

  /// None when the text is no JSON as a whole or is nested 1,000 levels deep.
  static Json Parse(std::string_view text);
  /// Compact; letters outside ASCII stay as they are. Throws when it is nested over 1,000 levels.
  std::string Print() const;
  Json Clone() const;

  Kind kind() const;
  explicit operator bool() const { return data_ != nullptr; }
  bool IsObject() const { return kind() == Kind::Object; }
  bool IsList() const { return kind() == Kind::List; }
  bool IsText() const { return kind() == Kind::Text; }
  bool IsNumber() const { return kind() == Kind::Whole || kind() == Kind::Number; }

  // Members and items. A null member is present. What is no object or list has none.
  bool Has(std::string_view name) const;
  Json operator[](std::string_view name) const;  // none when absent
  Json operator[](const char* name) const { return (*this)[std::string_view(name)]; }
  Json at(size_t place) const;  // throws when there is none
  size_t size() const;
  const std::vector<Json>& items() const;  // of a list, else none
  const std::vector<std::pair<std::string, Json>>& members() const;

  // Changes of a shared tree are seen by all that share it.
  void Add(std::string name, Json value);  // removes an equal name and appends
  void Remove(std::string_view name);
  void Put(std::string name, Json value);  // appends a member that is known to be new
  void Append(Json value);

  /// The value as T: bool, text or a number, truncated toward zero and held to what T can hold.
  /// Null, none and what is of another kind give T(); numbers are not read from texts.
  template <class T>
  T As() const {
    T value{};
    Read(value);
    return value;
  }
  /// The member as T; the fallback only when it is absent.
  template <class T>
  T Get(std::string_view name, T fallback = {}) const {
    const Json member = (*this)[name];
    return member ? member.As<T>() : fallback;
  }
  std::string Get(std::string_view name, const char* fallback) const {
    return Get<std::string>(name, fallback);
  }
  /// Reads the member into `to` if it is present, and says so.
  template <class T>
  bool Take(std::string_view name, T& to) const {
    const Json member = (*this)[name];
    if (member) to = member.As<T>();
    return bool(member);
  }

 private:
  struct Data;

  Json(Kind kind, int64_t whole);
  explicit Json(std::shared_ptr<Data> data) : data_(std::move(data)) {}

  Json Clone(size_t depth) const;
  void Read(bool& to) const;
  void Read(std::string& to) const;
  void Read(Json& to) const { to = *this; }
  template <Number T>
  void Read(T& to) const {
    to = kind() == Kind::Whole ? Saturated<T>(whole()) : Saturated<T>(number());
  }
  int64_t whole() const;
  double number() const;

  std::shared_ptr<Data> data_;
};
