#include "platform/device.h"

#include <SDL.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <fstream>

#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {
constexpr const char* idFile = "device-id";
constexpr double openingSeconds = 10;

std::string FirstLine(const char* path) {
  std::string line;
  std::getline(std::ifstream(path), line);
  return line;
}

std::string OperatingSystem() {
  std::ifstream file("/etc/os-release");
  for (std::string line; std::getline(file, line);)
    if (line.starts_with("PRETTY_NAME=")) {
      line.erase(0, line.find('=') + 1);
      std::erase(line, '"');
      return line;
    }
  return SDL_GetPlatform();
}

/// Returns the language from the first of these settings that exists, as in "de_DE.UTF-8".
std::string SystemLanguage() {
  static constexpr std::pair<std::string_view, const char*> languages[] = {
      {"da", "Danish"},  {"de", "German"},     {"en", "English"}, {"es", "Spanish"},
      {"fi", "Finnish"}, {"fr", "French"},     {"it", "Italian"}, {"ja", "Japanese"},
      {"ko", "Korean"},  {"nb", "Norwegian"},  {"nl", "Dutch"},   {"no", "Norwegian"},
      {"pl", "Polish"},  {"pt", "Portuguese"}, {"ru", "Russian"}, {"sv", "Swedish"},
      {"tr", "Turkish"}, {"uk", "Ukrainian"},  {"zh", "Chinese"},
  };
  for (const char* setting : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(setting);
    if (!value || !*value) continue;
    const std::string code = std::string(value).substr(0, 2);
    const auto found =
        std::ranges::find(languages, code, &std::pair<std::string_view, const char*>::first);
    return found == std::end(languages) ? "English" : found->second;
  }
  return "English";
}

bool IsId(const std::string& text) {
  return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == text.npos;
}
std::string KeptId() {
  const std::string kept = Files::Read(idFile).value_or("");
  return IsId(kept) ? kept : "";
}

bool MayOpen(const std::string& address) {
  static constexpr std::string_view schemes[] = {"http", "https", "mailto", "market", "amzn"};
  const bool isPlain =
      std::ranges::all_of(address, [](char letter) { return uint8_t(letter) > ' '; });
  const size_t colon = address.find(':');
  return isPlain && colon != address.npos &&
         std::ranges::find(schemes, Lower(address.substr(0, colon))) != std::end(schemes);
}

/// Returns the process id, or 0 if the program can't be started.
int StartProgram(std::string program, std::string argument) {
  char* const arguments[] = {program.data(), argument.data(), nullptr};
  pid_t process = 0;
  const int fault = posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ);
  if (fault == 0) return process;
  Log(LogLevel::Warning, fmt::format("cannot start {}: {}", program, std::strerror(fault)));
  return 0;
}
}  // namespace

Device& Device::Instance() { return WorldSingleton<Device>(); }
Device::Device()
    : id(KeptId()),
      model(FirstLine("/sys/devices/virtual/dmi/id/product_name")),
      operatingSystem(OperatingSystem()),
      platform(SDL_GetPlatform()),
      language(HasScreen() ? SystemLanguage() : "English"),
      opener(HasScreen() ? "xdg-open" : "") {
  if (model.empty()) model = "PC";
  if (id.empty()) {
    id = RandomHex(32);
    isIdKept_ = false;
    StoreId();
  }
  World::Current().OnAnswers.Add(this, &Device::CheckOpeners);
}

bool Device::StoreId() {
  if (!isIdKept_) isIdKept_ = Files::Write(idFile, id, true);
  return isIdKept_;
}

void Device::OpenExternalUrl(const std::string& address) {
  if (!MayOpen(address)) return Log(LogLevel::Warning, "refused to open the address " + address);
  RecordCall("OpenExternalUrl", address);
  if (!opener.empty())
    openers_.push_back({StartProgram(opener, address), World::Current().unscaledTime(), address});
}
void Device::CheckOpeners() {
  std::vector<std::string> failed;
  std::erase_if(openers_, [&](const Opener& one) {
    int status = one.process == 0;
    if (one.process != 0 && waitpid(one.process, &status, WNOHANG) == 0) return false;
    // A program that fails later did open the address.
    const bool isEarly = World::Current().unscaledTime() - one.since < openingSeconds;
    if (status != 0 && isEarly) failed.push_back(one.address);
    return true;
  });
  for (const std::string& address : failed) OnOpenFailed(address);
}

bool HasScreen() {
  const char* driver = SDL_GetCurrentVideoDriver();
  return driver && std::string_view(driver) != "dummy" && std::string_view(driver) != "offscreen";
}
