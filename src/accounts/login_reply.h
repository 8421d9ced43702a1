#pragma once

class Json;

/// Takes over the player and the token from the backend's answer to a login.
void ApplyLogin(const Json& reply);
