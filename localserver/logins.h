#pragma once

#include <string>

#include "localserver/backend.h"

// Ways to log in besides the device's id: Facebook, and an e-mail address with a password, of which
// only a hash is stored.

/// Returns the key in the state's "players" for a login; "" if it is refused. A login without a
/// player gets that of the device if only a guest has used it, otherwise a new key.
std::string PlayerOfLogin(const Backend& backend, const Json& request);
/// Returns the key of a device's player: another one if the device's own was merged into it.
std::string PlayerOfDevice(const Backend& backend, const std::string& deviceId);

/// Connects the login to the player, and pays the reward for the first one with Facebook.
void KeepLogin(Backend& backend, const Json& request, const std::string& playerKey);
/// Returns the player's connected logins, as the login's answer lists them: [{"providerName":
/// "corvane"}].
Json ConnectedProviders(const Backend& backend, const std::string& playerKey);

/// Returns the answer to a refused login.
Json RefusedLogin();
