#include "platform/device.h"

#include <SDL.h>
#include <spawn.h>
#include <sys/wait.h>

#include <algorithm>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <optional>

#include "engine/base/text.h"
#include "engine/data/files.h"

namespace {
constexpr const char* idFile = "device-id";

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

/// By the first of the settings that is there, as in "de_DE.UTF-8".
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
std::string InstallationId() {
  const std::optional<std::string> kept = Files::Read(idFile);
  if (kept && IsId(*kept)) return *kept;
  std::string fresh = RandomHex(32);
  Files::Write(idFile, fresh, true);
  return fresh;
}

bool MayOpen(const std::string& address) {
  static constexpr std::string_view schemes[] = {"http", "https", "mailto", "market", "amzn"};
  const bool isPlain =
      std::ranges::all_of(address, [](char letter) { return uint8_t(letter) > ' '; });
  const size_t colon = address.find(':');
  return isPlain && colon != address.npos &&
         std::ranges::find(schemes, Lower(address.substr(0, colon))) != std::end(schemes);
}

/// Nobody waits for the opener, which may run as long as what it opens; the ones that ended are
/// taken off the system's list at the next call.
void Open(const std::string& address) {
  static std::vector<pid_t> openers;
  std::erase_if(openers, [](pid_t opener) { return waitpid(opener, nullptr, WNOHANG) != 0; });
  std::string program = "xdg-open", argument = address;
  char* const arguments[] = {program.data(), argument.data(), nullptr};
  pid_t opener = 0;
  const int fault = posix_spawnp(&opener, program.c_str(), nullptr, nullptr, arguments, environ);
  if (fault == 0) openers.push_back(opener);
  else Log(LogLevel::Warning, fmt::format("cannot open {}: {}", address, std::strerror(fault)));
}
}  // namespace

Device& Device::Instance() { return OfWorld<Device>(); }
Device::Device()
    : id(InstallationId()),
      model(FirstLine("/sys/devices/virtual/dmi/id/product_name")),
      operatingSystem(OperatingSystem()),
      platform(SDL_GetPlatform()),
      language(HasScreen() ? SystemLanguage() : "English") {
  if (model.empty()) model = "PC";
}

void Device::OpenAddress(const std::string& address) {
  if (!MayOpen(address)) return Log(LogLevel::Warning, "no address to open: " + address);
  Heard("OpenAddress", address);
  if (HasScreen()) Open(address);
}

bool HasScreen() {
  const char* driver = SDL_GetCurrentVideoDriver();
  return driver && std::string_view(driver) != "dummy" && std::string_view(driver) != "offscreen";
}
