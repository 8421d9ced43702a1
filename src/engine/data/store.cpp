#include "engine/data/store.h"

#include <fmt/format.h>

#include <map>
#include <optional>
#include <set>
#include <utility>
#include <variant>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/json.h"

// The store is written to two files in turn, so that the previous state remains if one is damaged.
// The newer file has the higher number, and each ends with a digest. Long texts have files of their
// own, named after their digest.

namespace {
constexpr size_t maxInlineTextSize = 2000;  // in bytes; longer texts have their own file

struct Entry {
  std::variant<int, float, std::string> value;
  std::string file = {};  // the file of a long text that was written
  bool isRead = true;     // false for a long text that wasn't needed yet
};

struct Content {
  std::map<std::string, Entry, std::less<>> entries;
  std::set<std::string> files[2];  // the files of long texts that each of the two uses
  int64_t number = 0;
  int current = 1;  // the one of the two files that has the newest valid state
  bool changed = false, isSaveRequested = false;
};

std::string NameOf(int place) { return place == 0 ? "store-a.json" : "store-b.json"; }

Json ReadFile(int place) {
  const auto text = Files::Read(NameOf(place));
  if (!text) return {};
  const size_t end = text->find('\n');  // files of older versions have no digest
  const std::string content = text->substr(0, end);
  const bool isWhole = end == text->npos || text->substr(end + 1) == Md5(content);
  const Json json = isWhole ? Json::Parse(content) : Json();
  if (json.Has("number")) return json;
  LogError(fmt::format("{} is damaged and ignored", NameOf(place)));
  return {};
}

Content Read() {
  Content content;
  const Json both[] = {ReadFile(0), ReadFile(1)};
  content.current = both[0].Get<int64_t>("number") > both[1].Get<int64_t>("number") ? 0 : 1;
  for (const int place : {0, 1})
    for (const auto& [key, file] : both[place]["files"].members())
      content.files[place].insert(file.As<std::string>());
  const Json& json = both[content.current];
  content.number = json.Get<int64_t>("number");
  auto& entries = content.entries;
  for (const auto& [key, value] : json["ints"].members()) entries[key] = {value.As<int>()};
  for (const auto& [key, value] : json["floats"].members()) entries[key] = {value.As<float>()};
  for (const auto& [key, value] : json["texts"].members()) entries[key] = {value.As<std::string>()};
  for (const auto& [key, value] : json["files"].members())
    entries[key] = {std::string(), value.As<std::string>(), false};
  return content;
}

std::optional<Content> opened;

Content& OpenStore() {
  if (!opened) opened = Read();
  return *opened;
}

std::string PathOfText(const std::string& file) { return "texts/" + file; }

void ReadLongText(std::string_view key, Entry& entry) {
  entry.isRead = true;
  auto text = Files::Read(PathOfText(entry.file));
  if (text && Md5(*text) == entry.file) {
    entry.value = std::move(*text);
    return;
  }
  LogError(fmt::format("the stored text \"{}\" is damaged or missing", key));
  Files::Delete(PathOfText(entry.file));
  OpenStore().entries.erase(OpenStore().entries.find(key));
}

template <class T>
const T* Find(std::string_view key) {
  auto& entries = OpenStore().entries;
  const auto found = entries.find(key);
  return found == entries.end() ? nullptr : std::get_if<T>(&found->second.value);
}
template <class T>
void Set(std::string_view key, T value) {
  auto& entries = OpenStore().entries;
  const auto old = entries.find(key);
  const Entry entry{std::move(value)};
  if (old != entries.end() && old->second.isRead && old->second.value == entry.value) return;
  entries.insert_or_assign(std::string(key), entry);
  OpenStore().changed = true;
}

/// Writes new long texts. Returns the names of the files of all long texts, or nothing if one could
/// not be written.
std::optional<std::set<std::string>> WriteLongTexts(Content& content) {
  std::set<std::string> files;
  for (auto& [key, entry] : content.entries) {
    const auto* text = std::get_if<std::string>(&entry.value);
    if (text && entry.file.empty() && text->size() > maxInlineTextSize) {
      const std::string file = Md5(*text);
      if (!Files::Exists(PathOfText(file)) && !Files::Write(PathOfText(file), *text, true))
        return {};
      entry.file = file;
    }
    if (!entry.file.empty()) files.insert(entry.file);
  }
  return files;
}

std::string Print(const Content& content) {
  Json ints = Json::Object(), floats = Json::Object(), texts = Json::Object(),
       files = Json::Object();
  for (const auto& [key, entry] : content.entries)
    if (!entry.file.empty()) files.Put(key, entry.file);
    else if (const auto* whole = std::get_if<int>(&entry.value)) ints.Put(key, *whole);
    else if (const auto* number = std::get_if<float>(&entry.value)) floats.Put(key, *number);
    else texts.Put(key, std::get<std::string>(entry.value));
  const std::string text = Json::Object({{"number", content.number + 1},
                                         {"ints", ints},
                                         {"floats", floats},
                                         {"texts", texts},
                                         {"files", files}})
                               .Print();
  return text + '\n' + Md5(text);
}
}  // namespace

bool Store::Has(std::string_view key) { return OpenStore().entries.contains(key); }
int Store::GetInt(std::string_view key, int fallback) {
  const int* value = Find<int>(key);
  return value ? *value : fallback;
}
float Store::GetFloat(std::string_view key, float fallback) {
  const float* value = Find<float>(key);
  return value ? *value : fallback;
}
std::string Store::GetText(std::string_view key, std::string fallback) {
  const auto found = OpenStore().entries.find(key);
  if (found != OpenStore().entries.end() && !found->second.isRead) ReadLongText(key, found->second);
  const auto* value = Find<std::string>(key);
  return value ? *value : fallback;
}

void Store::SetInt(std::string_view key, int value) { Set(key, value); }
void Store::SetFloat(std::string_view key, float value) { Set(key, value); }
void Store::SetText(std::string_view key, std::string value) { Set(key, std::move(value)); }
void Store::Delete(std::string_view key) {
  const auto found = OpenStore().entries.find(key);
  if (found == OpenStore().entries.end()) return;
  OpenStore().entries.erase(found);
  OpenStore().changed = true;
}
void Store::DeleteAll() {
  OpenStore().entries.clear();
  OpenStore().changed = true;
}
void Store::Save() { OpenStore().isSaveRequested = true; }

void Store::EndFrame() {
  if (opened && std::exchange(opened->isSaveRequested, false)) WriteNow();
}
void Store::WriteNow() {
  if (!opened || !opened->changed) return;
  const auto files = WriteLongTexts(*opened);
  const int next = 1 - opened->current;
  if (!files || !Files::Write(NameOf(next), Print(*opened), true)) return;  // tried again later
  const auto before = std::exchange(opened->files[next], *files);
  for (const std::string& file : before)
    if (!files->contains(file) && !opened->files[opened->current].contains(file))
      Files::Delete(PathOfText(file));
  opened->current = next;
  ++opened->number;
  opened->changed = false;
}
void Store::Reopen() { opened.reset(); }
