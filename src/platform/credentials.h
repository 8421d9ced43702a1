#pragma once

#include <string>

/// Secrets, kept by the system's secret service or, if there is none, in a file of the data folder
/// that only the player can read. The service may ask the player to unlock it, and the game waits
/// meanwhile. If the data folder is in memory, so are the secrets.
namespace Credentials {
std::string Get(const std::string& name);  // "" if there is none
void Set(const std::string& name, const std::string& text);
void Clear(const std::string& name);
}  // namespace Credentials
