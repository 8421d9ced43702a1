#pragma once

#include <string>

#include "localserver/backend.h"

// What leads to a player beside his device: an e-mail address with its password, which is kept as a
// hash only, and Facebook.

/// The key in the state's "players" of who comes with a login: a new one when nobody has it yet.
/// One that leads nowhere else leads to the profile of its device, if only a guest has used that.
/// "" when it is refused.
std::string PlayerOfLogin(const Backend& backend, const Json& request);
/// That of a device id, which may have been given up for another profile.
std::string PlayerOfDevice(const Backend& backend, const std::string& deviceId);

/// After the login: remembers it, and pays for the first one with Facebook.
void KeepLogin(Backend& backend, const Json& request, const std::string& playerKey);
/// As the login's answer tells them: [{"providerName": "corvane"}].
Json ConnectedProviders(const Backend& backend, const std::string& playerKey);

/// In place of the answer to a refused login.
Json RefusedLogin();
