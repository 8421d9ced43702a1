#pragma once

#include <glm/vec2.hpp>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/manager.h"
#include "engine/scene/tween.h"
#include "ui/loading/loading_and_login_component.h"
#include "world/nav_data.h"
#include "world/table_start.h"

class AreaHolderComponent;
class AreaMapComponent;
class Camera;
class Panel;
class WorldMapComponent;

/// The navigation between the screens: login, world map, area maps and tables. It also holds the
/// world's data and answers queries about it.
class PlayerNavigationController : public Manager<PlayerNavigationController> {
 public:
  enum class STATE {
    NONE,
    LOGIN,
    LOAD_GAME,
    LOAD_GAME_COMPLETE,
    WORLD_MAP,
    WORLD_MAP_LOCATION_DIALOGUE,
    WORLD_MAP_AREA_DIALOGUE,
    AREA_MAP,
    AREA_MAP_LOCATION_DIALOGUE,
    AREA_MAP_HIDDEN,  // only a command: the state doesn't change
    AREA_MAP_NOT_HIDDEN,
    LOAD_POKER,  // tables are being started or open
    START_POKER,
    LOAD_BLACKJACK,
    START_BLACKJACK,
  };

  // Switching between screens.
  static bool Initialise() { return Instance().Init(); }
  static bool SetState(STATE to) { return Instance().ChangeState(to); }
  static STATE GetState() { return Instance().state_; }
  /// Leaves the current state and enters another one. Returns false if that isn't possible.
  bool ChangeState(STATE to);
  bool IsLoadingGame() const {
    return state_ >= STATE::LOGIN && state_ <= STATE::LOAD_GAME_COMPLETE;
  }

  Event<bool> OnAreaMapShown;                // whether the player comes from a poker table
  Event<> OnTableChosen;                     // the player goes from a map to a table
  Event<> OnTablesClosed;                    // the last table has closed; another may follow
  Event<> OnAllGamesShutdownUpdateComplete;  // the player is back on a map
  Event<> OnLoadingScreenGone;
  Event<std::string> OnPushAction;  // the action of the notification that opened the client

  // The login screen.
  Ref<LoadingAndLoginComponent> loadingAndLoginComponent;  // null after the start
  Event<> OnPlaySelected, OnFacebookSelected, OnEmailSelected;
  void ShowAgeLock();
  bool IsAgelockActive() const;

  // The world; null until it is loaded.
  const Shared<NavData>& data() const { return data_; }
  void SetData(Shared<NavData> world);
  /// Replaces the list of saloons that the server has closed.
  void setPlayerStates(const Json& records);
  const LocationState* getLocationState(int64_t locationId) const;  // null: not closed

  // Queries. Without a match they return null, "" or an empty list. Only the first three also find
  // saloons outside the areas.
  Ref<Location> GetLocationByUid(const std::string& uid) const;
  Ref<Location> GetLocationBySaloonId(int64_t saloonId) const;
  std::string GetLocationIdBySaloonId(int64_t saloonId) const;  // returns the uid
  std::vector<Ref<Location>> GetLocationsByType(Location::LocationType type) const;
  std::vector<Ref<Location>> GetLocationsByAreaId(int64_t areaId) const;
  std::vector<Ref<Area>> GetAreasByLevel(int level) const;
  /// Returns the area of the open saloon with the highest level; the last one if several are equal.
  Ref<Area> GetHighestAreaUnlocked() const;
  Ref<Location> GetHighestLocationUnlockedByType(Location::LocationType type) const;

  // Where the player is, and where they can go from there.
  Ref<Area> selectedArea;          // the area that the strip shows, or will show next
  Ref<Location> selectedLocation;  // the saloon that the player is entering or entered last
  void HandleRegionAreaSelected(Ref<Area> area);
  void HandleRegionLocationSelected(Ref<RegionLocation> location);
  void HandleAreaLocationSelected(Ref<AreaLocation> location);
  void HandleOnAreaMapBackButtonPressed();
  // Opening the first table. Ignored while a game is running.
  /// Opens the table with this id, or any table of the saloon for "".
  void PreSelectGameAndLoadPoker(int64_t locationId, const std::string& gameId);
  void OpenPokerSaloon(const std::string& uid);
  void OpenPokerSaloon(int64_t saloonId);

  /// Called when the last table has closed, or when none could be opened. It takes effect at the
  /// end of the frame.
  void ReturnFromTables();

  // Friends' tables.
  /// Joins a table in addition to the open ones if the limits allow it. Otherwise remembers the
  /// table and joins it after the open ones have closed.
  void JoinPokerGame(const std::string& gameId, int64_t locationId, const std::string& gameType,
                     int64_t maxBuyin);

  // The table that follows the open ones.
  void SetNextTable(TableStart next) { nextTable_ = std::move(next); }  // replaces any other
  TableStart TakeNextTable() { return std::exchange(nextTable_, {}); }  // without uid: none
  void ClearNextGameToJoin() { nextTable_ = {}; }
  bool HasNextTable() const { return !nextTable_.uid.empty(); }
  void CancelSwitch();  // forgets another table of the saloon, but not a friend's table

  /// Offers chip packages, once, to a player who has lost at least half of `maxBuyin` and has no
  /// more than six times `maxBuyin` left.
  void CheckRevengePopup(int64_t maxBuyin, double moneyDifference);

  // The maps.
  Ref<WorldMapComponent> worldMap;       // null until it is first shown
  Event<Ref<Location>> OnFocusLocation;  // the open cash game with the highest level, or null
  const std::vector<Ref<AreaMapComponent>>& areaMaps() const { return activeAreaList_; }
  glm::vec2 screenSize() const { return screenSize_; }
  Ref<Panel> getUIPannel() const { return uiPanel_; }
  int GetOrderId(const std::string& uid) const;  // position of an area's map in the strip
  /// Shows the area map at a position in the strip. navType tells analytics what moved the strip.
  void SetFocusOnArea(int areaId, const std::string& navType);
  void NavigateToArea(int areaId, const std::string& navType);
  void FocusHighestCashgame();

 private:
  void OnCreate() override;
  void OnPause(bool paused) override;
  bool Init();

  // player_navigation_controller.cpp: the states.
  bool Leave(STATE to);
  bool EnterWorldMap();
  bool CanEnterAreaMap() const;
  void EnterAreaMap();
  void SwitchToTableMode();
  void ShowWorldMap(bool show, bool isInstant = false);  // slides the map, or moves it at once
  void ListenToLevels(bool listen);
  Routine DelayOpenNamePopup();
  void ListenToLogin(bool listen);
  void LoaderPlaySelected();
  void LoaderFbSelected();
  void LoaderEmailSelected();
  void HandleFacebookError(std::string error);
  void OnHeartbeatComplete(Json reply);
  void OnSaloonMaintenance(Json reply);

  // player_navigation_controller_start.cpp: the first screen, and the player's tags for campaigns.
  bool OpenFirstScreen();
  bool HandlePushAction();
  void SelectLastArea();
  std::string GetHighestAreaToShowOnLoad() const;

  // player_navigation_controller_ways.cpp: moving between maps and tables.
  void OpenFirstArea();
  void OpenFirstTable();
  void EnterSaloon(Location::LocationType type);
  void EnterTable(const Ref<Location>& saloon, const std::string& gameId, int64_t buyIn = 0);
  void StartPokerNow(Json gameData);
  void OnPokerGameReceived(Json gameData);
  void StartPoker(TableStart start);
  void StartBlackjack();
  Routine DestroyGamesAndContinue();

  // player_navigation_controller_scenes.cpp: the maps' scenes.
  void CreatePanel();
  void StartLoginAndLoadingState();
  Ref<WorldMapComponent> AddWorldMap();
  bool LoadWorldNavResources();
  bool HasAreaMaps() const;  // whether there is any area map to show
  void BuildAreaMaps();
  Ref<AreaMapComponent> AddAreaMap(Area& area);
  Ref<AreaMapComponent> FindAreaMap(const std::string& uid) const;
  void ShowAreaMaps(bool show);  // also updates the maps that it shows
  void ToggleAreaDrag(bool on);
  void UpdateArea(int level);
  void HideLoaderAndShowMap(float tweenDuration);
  void HideLoaderAndShowArea();
  void HideLoaderAndShowPoker();
  void HideLoaderAndShowBlackjack();
  void HideLoaderAndShow(STATE table);
  void RemoveLoader();
  Routine FinishStart(Tween map, Tween loader);
  void LoadingTweenComplete();
  void FinishLoadingScreen();  // raises OnLoadingScreenGone and opens waiting popups

  STATE state_ = STATE::NONE;
  STATE stateBeforeTables_ = STATE::WORLD_MAP;  // the state that follows the tables
  bool inited_ = false;
  bool topbarInited_ = false;

  Shared<NavData> data_;
  std::vector<LocationState> locationStates_;

  TableStart nextTable_;
  bool isReturnPending_ = false;  // a return from the tables waits for the end of the frame

  // The maps' scenes.
  Ref<Camera> uiCamera_;
  Ref<Panel> uiPanel_;
  glm::vec2 screenSize_{0, 0};
  std::vector<TemplateRef> worldMapRegionSectionResourceObjects_;
  Ref<AreaHolderComponent> areaHolderComponent_;
  std::vector<Ref<AreaMapComponent>> activeAreaList_;  // the maps of the strip, left to right
};
