#include "client/options.h"

#include <cstdio>
#include <functional>
#include <map>
#include <stdexcept>

namespace {
Options::Size ReadSize(const std::string& text) {
  Options::Size size;
  char more = 0;
  const int read = std::sscanf(text.c_str(), "%dx%d%c", &size.width, &size.height, &more);
  if (read != 2 || size.width < 320 || size.height < 180 || size.width > 8192 || size.height > 8192)
    throw std::runtime_error(text + " isn't a size such as 1280x720");
  return size;
}
}  // namespace

Options ReadOptions(int count, char** arguments) {
  Options options;
  const std::map<std::string, std::function<void(const std::string&)>> withValue = {
      {"--window", [&](auto& text) { options.window = ReadSize(text); }},
      {"--size", [&](auto& text) { options.size = ReadSize(text); }},
      {"--server", [&](auto& text) { options.server = text; }},
      {"--journey", [&](auto& text) { options.journey = text; }},
      {"--shots", [&](auto& text) { options.shots = text; }},
      {"--show", [&](auto& text) { options.show = text; }},
      {"--shot", [&](auto& text) { options.shot = text; }},
      {"--language", [&](auto& text) { options.language = text; }},
  };
  for (int i = 1; i < count; ++i) {
    const std::string name = arguments[i];
    if (name == "--headless") options.headless = true;
    else if (name == "--sockets") options.sockets = true;
    else if (const auto found = withValue.find(name); found != withValue.end()) {
      if (++i == count) throw std::runtime_error(name + " needs a value");
      found->second(arguments[i]);
      if (name == "--show" && i + 1 < count && arguments[i + 1][0] == '{')
        options.data = arguments[++i];
    } else {
      throw std::runtime_error("unknown argument " + name);
    }
  }
  return options;
}
