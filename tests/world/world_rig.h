#pragma once

#include <fmt/format.h>

#include <string>
#include <vector>

#include "net/user_game_info.h"
#include "rig/rig.h"
#include "world/player_navigation_controller.h"

/// A world that a test describes in short form: regions, which contain areas, which contain
/// saloons.
class WorldRig : public Rig {
 public:
  /// Returns the record of a saloon that opens at this level.
  static std::string Saloon(const std::string& uid, int64_t id, int level,
                            const std::string& type = "CASHGAME_SALOON",
                            const std::string& rules = "") {
    return fmt::format(R"({{"uid":"{}","saloonId":{},"index":0,"name":"","languageKeyName":"",)"
                       R"("type":"{}","template":{{"level":{}{}}}}})",
                       uid, id, type, level, rules);
  }
  static std::string Area(const std::string& uid, int64_t id, int level,
                          const std::string& saloons) {
    return fmt::format(R"({{"uid":"{}","areaId":{},"level":{},"areaLocations":[{}]}})", uid, id,
                       level, saloons);
  }
  static std::string Region(const std::string& uid, int index, const std::string& areas,
                            const std::string& saloons = "") {
    return fmt::format(R"({{"uid":"{}","index":{},"name":"","areas":[{}],"regionLocations":[{}]}})",
                       uid, index, areas, saloons);
  }
  NavData& Load(const std::string& regions) {
    navigation.SetData(MakeShared<NavData>(Json::Parse(R"({"regionList":[)" + regions + "]}")));
    return *navigation.data();
  }

  UserGameInfo& player = UserGameInfo::Instance();
  PlayerNavigationController& navigation = PlayerNavigationController::Instance();
};

/// Returns the uids of a query's results, in order.
template <class T>
std::string Uids(const std::vector<Ref<T>>& found) {
  std::string all;
  for (const Ref<T>& one : found) all += (all.empty() ? "" : " ") + one->uid();
  return all;
}
template <class T>
std::string Uid(const Ref<T>& found) {
  return found ? found->uid() : "none";
}
