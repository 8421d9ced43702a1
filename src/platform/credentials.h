#pragma once

#include <string>

/// Texts that the system's own secret service keeps; without one a file of the data folder does,
/// which only the player can read. The service may ask him to unlock it, and the game waits
/// meanwhile. Where the data folder lies in memory, they do too.
namespace Credentials {
std::string Get(const std::string& name);  // "" when there is none
void Set(const std::string& name, const std::string& text);
void Clear(const std::string& name);
}  // namespace Credentials
