#include "localserver/calls.h"

#include <algorithm>
#include <iterator>

namespace {
constexpr CallEntry calls[] = {
    {"v1.0/config/get-config.json", GetConfig, true},
    {"v1.0/user/get-profiles.json", GetProfiles, true},
    {"v1.0/user/do-account-authentication.json", LogIn, true},
    {"v1.0/config/get-game-data.json", GetGameData},
    {"v1.0/user/change-character.json", ChangeCharacter},
    {"v1.0/world/get-region-data.json", GetRegionData},
    {"v1.0/bigwin/get-bigwin-event-list.json", GetBigWins},
    {"v1.0/user/buy-unlock.json", BuyUnlock},
    {"v1.0/poker/play-now.json", PlayNow},
    {"v1.0/poker/play-game.json", PlayGame},
};
}  // namespace

const CallEntry* FindCall(std::string_view path) {
  const auto found = std::find_if(std::begin(calls), std::end(calls),
                                  [&](const CallEntry& entry) { return entry.path == path; });
  return found == std::end(calls) ? nullptr : found;
}
