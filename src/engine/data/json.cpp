#include "engine/data/json.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <variant>

#include "engine/base/text.h"

struct Json::Data {
  using Items = std::vector<Json>;
  using Members = std::vector<std::pair<std::string, Json>>;

  // In the order of Kind, without its first value, None.
  using Content = std::variant<std::nullptr_t, bool, int64_t, double, std::string, Items, Members>;

  Content content;

  /// Frees deeply nested content in pieces, because a recursive call for each level could overflow
  /// the stack.
  ~Data() {
    thread_local int depth = 0;
    thread_local std::vector<Content>* rest = nullptr;  // the pieces of the outermost call
    if (content.index() < size_t(Kind::List) - 1) return;
    if (depth == 100) {
      rest->push_back(std::move(content));
      return;
    }
    std::vector<Content> pieces;
    if (++depth == 1) rest = &pieces;
    content = nullptr;
    while (!pieces.empty()) {
      const Content piece = std::move(pieces.back());
      pieces.pop_back();
    }
    --depth;
  }
};

namespace {
constexpr size_t maxDepth = 1000;

/// Builds the Json from the events of the library's parser, without the library's own tree.
class Reader : public nlohmann::json_sax<nlohmann::json> {
 public:
  Json result;

  bool null() override { return Put(Json::Null()); }
  bool boolean(bool value) override { return Put(value); }
  bool number_integer(number_integer_t value) override { return Put(value); }
  bool number_unsigned(number_unsigned_t value) override {
    if (value > uint64_t(std::numeric_limits<int64_t>::max())) return Put(double(value));
    return Put(value);
  }
  bool number_float(number_float_t value, const string_t&) override { return Put(value); }
  bool string(string_t& value) override { return Put(std::move(value)); }
  bool binary(binary_t&) override { return false; }
  bool start_object(size_t) override { return Open(Json::Object()); }
  bool start_array(size_t) override { return Open(Json::List()); }
  bool key(string_t& name) override { return open_.back().second = std::move(name), true; }
  bool end_object() override { return open_.pop_back(), true; }
  bool end_array() override { return open_.pop_back(), true; }
  bool parse_error(size_t, const std::string&, const nlohmann::detail::exception&) override {
    return false;
  }

 private:
  bool Put(Json value) {
    if (open_.empty()) result = std::move(value);
    else if (open_.back().first.IsList()) open_.back().first.Append(std::move(value));
    else open_.back().first.Put(std::move(open_.back().second), std::move(value));
    return true;
  }
  bool Open(Json tree) {
    if (open_.size() + 1 == maxDepth) return false;
    Put(tree);
    open_.emplace_back(std::move(tree), "");
    return true;
  }

  /// The lists and objects that aren't closed yet, each with the name of its next member.
  std::vector<std::pair<Json, std::string>> open_;
};

/// Returns the UTF-16 unit of an escape such as "\ud83d" at this place; 0 if there is none.
unsigned UnitAt(std::string_view text, size_t at) {
  unsigned unit = 0;
  if (at + 6 <= text.size() && text.substr(at, 2) == "\\u")
    std::from_chars(&text[at + 2], &text[at + 6], unit, 16);
  return unit;
}
/// Repairs what the library rejects but servers send: half an emoji at the end of a shortened name,
/// and numbers that are too large for a double.
std::string RepairJson(const std::string& text) {
  std::string repaired;
  bool quoted = false;
  for (size_t at = 0, length = 1; at < text.size(); at += length) {
    length = 1;
    std::string_view instead;
    if (text[at] == '"') {
      quoted = !quoted;
    } else if (quoted && text[at] == '\\') {
      const unsigned half = UnitAt(text, at) >> 10, other = UnitAt(text, at + 6) >> 10;
      const bool isWhole = half == 0xD800 >> 10 && other == 0xDC00 >> 10;
      length = isWhole ? 12 : 2;
      if (!isWhole && half >> 1 == 0xD800 >> 11) length = 6, instead = "\\ufffd";
    } else if (!quoted && (text[at] == '-' || std::isdigit(uint8_t(text[at])))) {
      length = std::min(text.find_first_not_of("+-.eE0123456789", at), text.size()) - at;
      if (const double number = std::strtod(&text[at], nullptr); std::isinf(number))
        instead = number > 0 ? "1.7976931348623157e308" : "-1.7976931348623157e308";
    }
    repaired += instead.empty() ? std::string_view(text).substr(at, length) : instead;
  }
  return repaired;
}

void Escape(const std::string& text, std::string& to) {
  if (!IsUtf8(text)) return Escape(ToUtf8(ToUtf32(text)), to);
  to += '"';
  for (const char letter : text) switch (letter) {
      case '"':
        to += "\\\"";
        break;
      case '\\':
        to += "\\\\";
        break;
      case '\b':
        to += "\\b";
        break;
      case '\f':
        to += "\\f";
        break;
      case '\n':
        to += "\\n";
        break;
      case '\r':
        to += "\\r";
        break;
      case '\t':
        to += "\\t";
        break;
      default:
        if (uint8_t(letter) < 0x20) to += fmt::format("\\u{:04x}", letter);
        else to += letter;
    }
  to += '"';
}

void CheckDepth(size_t depth) {
  if (depth > maxDepth) throw std::runtime_error("the JSON is nested too deep");
}

void PrintTo(const Json& json, std::string& to, size_t depth = 0) {
  CheckDepth(depth);
  switch (json.kind()) {
    case Json::Kind::None:
    case Json::Kind::Null:
      to += "null";
      break;
    case Json::Kind::Bool:
      to += json.As<bool>() ? "true" : "false";
      break;
    case Json::Kind::Whole:
      to += std::to_string(json.As<int64_t>());
      break;
    case Json::Kind::Number: {
      const double number = json.As<double>();
      to += std::isfinite(number) ? fmt::format("{}", number) : "null";
      break;
    }
    case Json::Kind::Text:
      Escape(json.As<std::string>(), to);
      break;
    case Json::Kind::List:
      to += '[';
      for (const Json& item : json.items()) {
        if (&item != &json.items().front()) to += ',';
        PrintTo(item, to, depth + 1);
      }
      to += ']';
      break;
    case Json::Kind::Object:
      to += '{';
      for (const auto& member : json.members()) {
        if (&member != &json.members().front()) to += ',';
        Escape(member.first, to);
        to += ':';
        PrintTo(member.second, to, depth + 1);
      }
      to += '}';
  }
}
}  // namespace

Json::Json(bool value) : data_(std::make_shared<Data>(Data{value})) {}
Json::Json(double value) : data_(std::make_shared<Data>(Data{value})) {}
Json::Json(std::string value) : data_(std::make_shared<Data>(Data{std::move(value)})) {}
Json::Json(Kind, int64_t whole) : data_(std::make_shared<Data>(Data{whole})) {}
Json Json::Null() { return Json(std::make_shared<Data>(Data{nullptr})); }
Json Json::List(std::vector<Json> items) {
  return Json(std::make_shared<Data>(Data{std::move(items)}));
}
Json Json::Object(std::vector<std::pair<std::string, Json>> members) {
  return Json(std::make_shared<Data>(Data{std::move(members)}));
}

Json Json::Parse(std::string_view text) {
  const auto read = [](std::string_view from) {
    Reader reader;
    return nlohmann::json::sax_parse(from.begin(), from.end(), &reader) ? reader.result : Json();
  };
  const Json json = read(text);
  return json ? json : read(RepairJson(ToUtf8(ToUtf32(text))));
}
std::string Json::Print() const {
  std::string text;
  PrintTo(*this, text);
  return text;
}
Json Json::Clone() const { return Clone(0); }
Json Json::Clone(size_t depth) const {
  CheckDepth(depth);
  if (!data_) return {};
  Json copy(std::make_shared<Data>(*data_));
  if (auto* list = std::get_if<Data::Items>(&copy.data_->content))
    for (Json& item : *list) item = item.Clone(depth + 1);
  if (auto* object = std::get_if<Data::Members>(&copy.data_->content))
    for (auto& [name, value] : *object) value = value.Clone(depth + 1);
  return copy;
}

Json::Kind Json::kind() const { return data_ ? Kind(data_->content.index() + 1) : Kind::None; }

const std::vector<Json>& Json::items() const {
  static const Data::Items none;
  const auto* list = data_ ? std::get_if<Data::Items>(&data_->content) : nullptr;
  return list ? *list : none;
}
const std::vector<std::pair<std::string, Json>>& Json::members() const {
  static const Data::Members none;
  const auto* object = data_ ? std::get_if<Data::Members>(&data_->content) : nullptr;
  return object ? *object : none;
}
size_t Json::size() const { return IsList() ? items().size() : members().size(); }
Json Json::at(size_t place) const { return items().at(place); }
bool Json::Has(std::string_view name) const { return bool((*this)[name]); }
Json Json::operator[](std::string_view name) const {
  const auto& all = members();  // if a name is repeated, the last one counts
  const auto found =
      std::find_if(all.rbegin(), all.rend(), [&](const auto& one) { return one.first == name; });
  return found == all.rend() ? Json() : found->second;
}

void Json::Put(std::string name, Json value) {
  std::get<Data::Members>(data_->content)
      .emplace_back(std::move(name), value ? std::move(value) : Null());
}
void Json::Add(std::string name, Json value) {
  Remove(name);
  Put(std::move(name), std::move(value));
}
void Json::Remove(std::string_view name) {
  if (!IsObject()) throw std::runtime_error("only an object has members");
  std::erase_if(std::get<Data::Members>(data_->content),
                [&](const auto& one) { return one.first == name; });
}
void Json::Append(Json value) {
  if (!IsList()) throw std::runtime_error("only a list takes items");
  std::get<Data::Items>(data_->content).push_back(value ? std::move(value) : Null());
}

void Json::Read(bool& to) const {
  const bool* value = data_ ? std::get_if<bool>(&data_->content) : nullptr;
  to = value && *value;
}
void Json::Read(std::string& to) const {
  const auto* value = data_ ? std::get_if<std::string>(&data_->content) : nullptr;
  to = value ? *value : "";
}
int64_t Json::whole() const { return std::get<int64_t>(data_->content); }
double Json::number() const {
  const double* value = data_ ? std::get_if<double>(&data_->content) : nullptr;
  return value ? *value : 0;
}
