#include "analytics/analytics_handler.h"
#include "blackjack/blackjack_games_controller.h"
#include "core/localization_controller.h"
#include "core/q_config.h"
#include "net/external_communicator.h"
#include "net/poker_service.h"
#include "net/user_game_info.h"
#include "poker/table/poker_games_controller.h"
#include "ui/popups/notice_popup.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/popups.h"
#include "ui/topbar/top_bar_controller.h"
#include "world/player_navigation_controller.h"

namespace {
/// Why there is no table for the player yet.
std::string Explain(const Location& location, const std::string& name) {
  using enum Location::ACCESS_FLAG;
  const std::string level = std::to_string(location.reqLevel());
  const auto text = &LocalizationController::Text;
  if (location.accessible()) return text("world_notables_at", {name});
  if (location.accessFlag() == NO_ACCES_MAINTENANCE) return text("world_maintenance", {name});
  if (location.accessFlag() == NO_ACCES_COMINGSOON) return text("world_comingsoon", {name});
  if (location.unlockPrice() <= 0) return text("world_locked", {name, level});
  return text("world_lockedforsale", {name, level, std::to_string(location.unlockPrice())});
}
void ShowNoTable(const Ref<Location>& location) {
  const std::string ok = LocalizationController::Text("error_ok");
  if (!location) return ShowNotice("", LocalizationController::Text("world_notables"), ok);
  const std::string name = LocalizationController::Text(location->languageKeyName());
  ShowNotice(name, Explain(*location, name), ok);
}
}  // namespace

void PlayerNavigationController::HandleRegionAreaSelected(Ref<Area> area) {
  selectedArea = area;
  ChangeState(STATE::AREA_MAP);
}
void PlayerNavigationController::HandleOnAreaMapBackButtonPressed() {
  ChangeState(state_ == STATE::AREA_MAP ? STATE::WORLD_MAP : STATE::AREA_MAP);
}

void PlayerNavigationController::HandleRegionLocationSelected(Ref<RegionLocation> location) {
  selectedLocation = location;
  EnterSaloon(location->type());
}

void PlayerNavigationController::HandleAreaLocationSelected(Ref<AreaLocation> location) {
  using enum Location::LocationType;
  const UserGameInfo& player = UserGameInfo::Instance();
  if (location->uid() == "r0a0l0" && player.level() >= player.Area0LockLevel)
    return TopBarController::Instance().OpenSaloonClosedPopup();
  // While the world map slides over them, the last of the areas is still in view.
  if (state_ == STATE::WORLD_MAP || location->closedByServer()) return;
  AnalyticsHandler::Instance().DeltaNavigationEvent(selectedArea ? selectedArea->name : "",
                                                    location->name(), "ClickBuilding", "UNLOCKED");
  selectedLocation = location;
  if (location->type() <= SIT_N_GO_TOURNAMENT_SALOON) EnterSaloon(location->type());
}
void PlayerNavigationController::EnterSaloon(Location::LocationType type) {
  using enum Location::LocationType;
  if (type == BLACKJACK_SALOON) ChangeState(STATE::LOAD_BLACKJACK);
  else if (type >= CASHGAME_SALOON) ChangeState(STATE::LOAD_POKER);
}

void PlayerNavigationController::OpenPokerSaloon(const std::string& uid) {
  selectedLocation = GetLocationByUid(uid);
  ChangeState(STATE::LOAD_POKER);
}
void PlayerNavigationController::PreSelectGameAndLoadPoker(int64_t locationId, const std::string&) {
  const Ref<Location> location = GetLocationBySaloonId(locationId);
  if (location) return ShowNoTable(location);
  const std::string error = "Location " + std::to_string(locationId) +
                            " is not available in client:" + QConfig::Config().appVersion;
  LogError(error);
  AnalyticsHandler::Instance().DeltaApplicationEvent(error, "gameError");
}
void PlayerNavigationController::StartPokerNow(Json gameData) {
  PreSelectGameAndLoadPoker(gameData.Get<int64_t>("locationId"),
                            std::to_string(gameData.Get<int64_t>("id")));
}
void PlayerNavigationController::OnPlayBigWinTournament(int64_t saloonId) {
  if (saloonId != -1) ShowNoTable(GetLocationBySaloonId(saloonId));
}
void PlayerNavigationController::ClearNextGameToJoin() {
  PokerGamesController& games = PokerGamesController::Instance();
  games.nextRoomToJoin.clear();
  games.nextUidToJoin.clear();
}

// There are no tables yet: a notice says so, and its end leads back.

void PlayerNavigationController::StartPoker(const std::string&, const std::string& uid) {
  std::vector<Json>& rooms = UserGameInfo::Instance().userRoomInfoList;
  if (!rooms.empty()) selectedLocation = GetLocationByUid(rooms[0].Get("location_uid", ""));
  else if (!uid.empty()) selectedLocation = GetLocationByUid(uid);
  rooms.clear();
  // For who has found the way to a seat, the backend ends the tutorial.
  if (selectedLocation && selectedLocation->accessible())
    ExternalCommunicator::Instance().pokerService().PlayGame(selectedLocation->saloonId(),
                                                             selectedLocation->minBuyin(), 0, "");
  ReturnAfterNotice();
}
void PlayerNavigationController::StartBlackjack() {
  ChangeState(STATE::AREA_MAP_HIDDEN);
  const Json room = std::exchange(UserGameInfo::Instance().userRoomInfoBlackjack, {});
  if (room) selectedLocation = GetLocationByUid(room.Get("location_uid", ""));
  BlackjackGamesController::Instance().StartBlackjackGame(
      std::to_string(selectedLocation->saloonId()),
      room ? std::to_string(room.Get<int64_t>("game_id")) : "", selectedLocation->uid(), bool(room),
      true);
}
Routine PlayerNavigationController::ReturnFromBlackjack() {
  co_await FrameEnd();
  if (!PopupManager::IsPlaying() && state_ == STATE::LOAD_BLACKJACK) ChangeState(fromState_);
}
Routine PlayerNavigationController::ReturnAfterNotice() {
  if (fromState_ == STATE::WORLD_MAP) ShowWorldMap(true, true);
  ShowNoTable(selectedLocation);
  co_await NextFrame();
  co_await Until([] { return !PopupManager::Instance().CheckIfPopupOpen(Popups::NOTICE_POPUP); });
  if (state_ == STATE::LOAD_POKER || state_ == STATE::LOAD_BLACKJACK) ChangeState(fromState_);
}
