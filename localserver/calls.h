#pragma once

#include <string_view>

#include "localserver/backend.h"

/// Calls that read or change the state. Those that always answer the same are files in replies/.
/// The player is none before the login. The answer gets the call's id from the backend.
using Call = Json (*)(Backend& backend, const Json& player, const Json& request);

struct CallEntry {
  std::string_view path;
  Call call;
  bool beforeLogin = false;
};
/// None when it is no call of this kind.
const CallEntry* FindCall(std::string_view path);

/// What a call throws to refuse: the element "Error" of its answer.
struct Refusal {
  std::string languageKey;
  std::string action = "none";
};
Json ErrorElement(const Refusal& refusal);

/// Of the text before the member "checksum": without spaces, each character outside ASCII as "?".
std::string ChecksumOf(std::string_view data);

// account.cpp
/// Counts up a number that is kept.
int64_t Next(Backend& backend, const char* name);
Json GetConfig(Backend& backend, const Json& player, const Json& request);
Json GetProfiles(Backend& backend, const Json& player, const Json& request);
Json LogIn(Backend& backend, const Json& player, const Json& request);
Json GetGameData(Backend& backend, const Json& player, const Json& request);
Json ChangeCharacter(Backend& backend, const Json& player, const Json& request);

// world.cpp
Json GetRegionData(Backend& backend, const Json& player, const Json& request);
Json GetBigWins(Backend& backend, const Json& player, const Json& request);
Json BuyUnlock(Backend& backend, const Json& player, const Json& request);
Json PlayNow(Backend& backend, const Json& player, const Json& request);
Json PlayGame(Backend& backend, const Json& player, const Json& request);
