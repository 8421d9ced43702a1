#pragma once

#include <string>

/// Texts that only the system's own secret service keeps; without one nothing is kept. The service
/// may ask the player to unlock it, and the game waits meanwhile. Where the data folder lies in
/// memory, they do too.
namespace Credentials {
std::string Get(const std::string& name);  // "" when there is none
void Set(const std::string& name, const std::string& text);
void Clear(const std::string& name);
}  // namespace Credentials
