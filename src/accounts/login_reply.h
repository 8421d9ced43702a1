#pragma once

class Json;

/// Takes over who has logged in, as the backend's answer names him.
void TakeLogin(const Json& reply);
