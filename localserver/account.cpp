#include "engine/base/text.h"
#include "localserver/files.h"
#include "localserver/friends.h"
#include "localserver/payments.h"
#include "localserver/player.h"
#include "localserver/poker.h"
#include "localserver/shop.h"
#include "localserver/teams.h"

namespace {
bool IsNameAllowed(const Backend& backend, const std::string& name) {
  if (name.find_first_not_of(' ') == name.npos || name.size() > 60) return false;
  for (const Json& refused : backend.state()["refusedNames"].items())
    if (refused.As<std::string>() == name) return false;
  return true;
}

Json GetConfig(Backend& backend, Json, const Json&) {
  Json answer = backend.state()["config"].Clone();
  answer.Add("cmd", "GetConfig");
  answer.Add("localization", Json::Object({{"version", LanguageVersion()},
                                           {"url", backend.address + "/lang.csv"}}));
  answer.Add("urlSupport", backend.address + "/help.html");
  answer.Add("urlContact", backend.address + "/contact.html");
  answer.Add("urlLegal", backend.address + "/legal.html");
  return answer;
}

Json GetProfiles(Backend& backend, Json, const Json& request) {
  Json profiles = Json::List();
  for (const Json& device : request["providerTokenList"].items()) {
    const std::string deviceId = device.Get("deviceId", "");
    const Json player = backend.state()["kept"]["players"][deviceId];
    if (!player) continue;
    profiles.Append(Json::Object(
        {{"user", player["user"]},
         {"gameStatistics", Json::Object({{"lastLoginTime", player["lastLoginTime"]}})},
         {"providerToken", deviceId}}));
  }
  return Json::Object({{"cmd", "GetProfiles"}, {"profiles", profiles}});
}

Json LogIn(Backend& backend, Json, const Json& request) {
  const std::string account = request.Get("providerToken", "");
  if (account.empty()) throw Refusal{"error_login", "restart"};
  Json players = backend.state()["kept"]["players"];
  const bool isNew = !players.Has(account);
  if (isNew) players.Add(account, Json::Object({{"userId", Next(backend, "lastUserId")}}));
  Json player = players[account];
  AddMissing(player, backend.state()["newPlayer"]);  // also to those of earlier versions
  DressNewcomer(backend, player);
  player.Add("token", RandomHex(32));
  player.Add("lastLoginTime", int64_t(backend.Now()));
  TakeTold(player);
  PayBackStacks(backend, player);
  Json stats = player["gameStats"];
  stats.Add("loginCount", stats.Get<int>("loginCount") + 1);
  return Json::Object({{"cmd", "DoAccountAuthentication"},
                       {"token", player["token"]},
                       {"userId", player["userId"]},
                       {"needsTutorial", player["needsTutorial"]},
                       {"isUserNew", isNew}});
}

Json GetGameData(Backend& backend, Json player, const Json& request) {
  player.Add("language", request.Get("language", "EN"));
  Json answer = backend.state()["gameData"].Clone();
  answer.Add("cmd", "GetGameData");
  answer.Add("userRoomInfo", PokerTablesOf(backend, player));
  answer.Add("socialServerStatus", Json::Object({{"dns", backend.linkHost}, {"status", "online"}}));
  answer.Add("user", player["user"].Clone());
  answer.Add("gameStats", player["gameStats"].Clone());
  AddFriends(backend, player, answer);
  AddTeamFacts(backend, player.Get<int64_t>("userId"), answer["user"]);
  AddPackages(backend, answer);
  for (const char* price : {"comfortPrice", "highestPricePoint"}) answer.Add(price, player[price]);
  if (const Json offer = RunningOffer(backend, player)) answer.Add("offer", offer);
  return answer;
}

Json ChangeCharacter(Backend& backend, Json player, const Json& request) {
  Json user = player["user"];
  const std::string name = request.Get("nickname", "");
  const bool allowed = IsNameAllowed(backend, name);
  if (allowed) user.Add("nickname", name);
  if (request.Get("gender", "") == "female" || request.Get("gender", "") == "male")
    user.Add("gender", request["gender"]);
  return Json::Object({{"cmd", "ChangeCharacter"},
                       {"nameAllowed", allowed},
                       {"gender", user["gender"]},
                       {"looks", user["looks"].Clone()}});
}

const ServerTable<CallEntry> accountCalls{
    {"v1.0/config/get-config.json", GetConfig, true},
    {"v1.0/user/get-profiles.json", GetProfiles, true},
    {"v1.0/user/do-account-authentication.json", LogIn, true},
    {"v1.0/config/get-game-data.json", GetGameData},
    {"v1.0/user/change-character.json", ChangeCharacter},
};
}  // namespace
