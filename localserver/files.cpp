#include "localserver/files.h"

#include <filesystem>
#include <fstream>
#include <iterator>
#include <set>

#include "engine/assets.h"

namespace {
std::optional<std::string> Read(const std::filesystem::path& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file || std::filesystem::is_directory(path)) return {};
  return std::string(std::istreambuf_iterator<char>(file), {});
}
std::set<std::filesystem::path> LanguageFiles() {
  std::set<std::filesystem::path> all;
  for (const auto& entry : std::filesystem::directory_iterator(AssetPath("language")))
    if (entry.path().extension() == ".csv") all.insert(entry.path());
  return all;
}
}  // namespace

std::optional<std::string> ReadServerFile(const std::string& name) {
  return Read(AssetPath("server/" + name));
}
Json ReadServerJson(const std::string& name) {
  const Json json = Json::Parse(ReadServerFile(name).value_or(""));
  if (!json) throw std::runtime_error("the server's file " + name + " is missing or no JSON");
  return json;
}

std::string ChecksumSalt() {
  const auto settings = Read(AssetPath("settings/protocol.json"));
  return Json::Parse(settings.value_or("")).Get("checksumSalt", "");
}

std::string LanguageFile() {
  std::string all = "KEY,EN,DE\n";
  for (const auto& path : LanguageFiles()) {
    const std::string text = Read(path).value_or("");
    all += text.substr(std::min(text.find('\n'), text.size() - 1) + 1);
    if (all.back() != '\n') all += '\n';
  }
  return all;
}
int LanguageVersion() {
  using namespace std::chrono;
  minutes latest{0};
  for (const auto& path : LanguageFiles())
    latest = std::max(
        latest, duration_cast<minutes>(
                    file_clock::to_sys(std::filesystem::last_write_time(path)).time_since_epoch()));
  return int(latest.count());
}
