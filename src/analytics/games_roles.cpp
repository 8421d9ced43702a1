#include "analytics/games_roles.h"

#include "engine/base/enum.h"
#include "engine/data/settings.h"

namespace {
const Json& GamesServiceSettings() {
  static const Json settings = ReadSettings("games_services");
  return settings;
}
}  // namespace

std::string GamesServiceId(GamesAchievement role) {
  return GamesServiceSettings()["achievements"][EnumName(role)].Get("id", "");
}
std::string GamesServiceId(GamesEvent role) {
  return GamesServiceSettings()["events"].Get(EnumName(role), "");
}
int GamesServiceSteps(GamesAchievement role) {
  return GamesServiceSettings()["achievements"][EnumName(role)].Get("steps", 1);
}
