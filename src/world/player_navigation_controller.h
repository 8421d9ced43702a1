#pragma once

#include <glm/vec2.hpp>
#include <string>
#include <vector>

#include "engine/scene/manager.h"
#include "engine/scene/tween.h"
#include "ui/loading/loading_and_login_component.h"
#include "world/nav_data.h"

class AreaHolderComponent;
class AreaMapComponent;
class Camera;
class Panel;
class WorldMapComponent;

/// Decides what the player sees: the login screen, the world map, the strip of area maps, a table.
/// It also holds the world and answers questions about it.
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
    AREA_MAP_HIDDEN,  // a command: the state stays
    AREA_MAP_NOT_HIDDEN,
    LOAD_POKER,  // tables are being started or open
    START_POKER,
    LOAD_BLACKJACK,
    START_BLACKJACK,
  };

  // The way through the client.
  static bool Initialise() { return Instance().Init(); }
  static bool SetState(STATE to) { return Instance().ChangeState(to); }
  static STATE GetState() { return Instance().state_; }
  /// Leads there, with all that leaving and entering takes. False: it stays where it was.
  bool ChangeState(STATE to);
  bool IsLoadingGame() const {
    return state_ >= STATE::LOGIN && state_ <= STATE::LOAD_GAME_COMPLETE;
  }

  Event<bool> OnAreaMapShown;                // from a poker table?
  Event<> OnTablesClosed;                    // the last one, whatever follows
  Event<> OnAllGamesShutdownUpdateComplete;  // back from the tables
  Event<> OnLoadingScreenGone;
  Event<std::string> OnPushAction;  // of the notification that opened the client

  // The login screen.
  Ref<LoadingAndLoginComponent> loadingAndLoginComponent;  // while it exists
  Event<> OnPlaySelected, OnFacebookSelected, OnEmailSelected;
  void ShowAgeLock();
  bool IsAgelockActive() const;

  // The world: none until it is loaded.
  const Shared<NavData>& data() const { return data_; }
  void SetData(Shared<NavData> world);
  /// Takes over the saloons that the server closes, in place of the earlier ones.
  void setPlayerStates(const Json& records);
  const LocationState* getLocationState(int64_t locationId) const;  // none: it is not closed

  // Questions about it. What there is none of is none, "" or an empty list. Only the first three
  // also find the regions' own saloons.
  Ref<Location> GetLocationByUid(const std::string& uid) const;
  Ref<Location> GetLocationBySaloonId(int64_t saloonId) const;
  std::string GetLocationIdBySaloonId(int64_t saloonId) const;  // the uid
  std::vector<Ref<Location>> GetLocationsByType(Location::LocationType type) const;
  std::vector<Ref<Location>> GetLocationsByAreaId(int64_t areaId) const;
  std::vector<Ref<Area>> GetAreasByLevel(int level) const;
  /// Of the open saloons with the highest level the last one's.
  Ref<Area> GetHighestAreaUnlocked() const;
  Ref<Location> GetHighestLocationUnlockedByType(Location::LocationType type) const;

  // Where the player is, and the ways on from there.
  Ref<Area> selectedArea;          // in focus on the strip, or to be
  Ref<Location> selectedLocation;  // the saloon that he enters or entered last
  void HandleRegionAreaSelected(Ref<Area> area);
  void HandleRegionLocationSelected(Ref<RegionLocation> location);
  void HandleAreaLocationSelected(Ref<AreaLocation> location);
  void HandleOnAreaMapBackButtonPressed();
  // The first table. All of these are refused while a game runs.
  /// A table in that saloon: the one with this id, or any for "".
  void PreSelectGameAndLoadPoker(int64_t locationId, const std::string& gameId);
  void OpenPokerSaloon(const std::string& uid);
  void OpenPokerSaloon(int64_t saloonId);

  void ReturnFromTables();  // the last one is closed; at the end of the frame

  // Friends' tables.
  /// Also beside the open tables, as far as the limits allow it. Otherwise it is kept, and joined
  /// when they are over.
  void JoinPokerGame(const std::string& gameId, int64_t locationId, const std::string& gameType,
                     int64_t maxBuyin);
  void ClearNextGameToJoin();  // forgets what was kept
  std::string nextRoomToJoin, nextUidToJoin;
  Ref<Location> nextLocationToJoin;  // comes before it: another table there

  /// Offers chips to who has lost much of a buy-in at a table: once, and only if they would help.
  void CheckRevengePopup(int64_t maxBuyin, double moneyDifference);

  // The maps.
  Ref<WorldMapComponent> worldMap;       // from the first time that it is shown
  Event<Ref<Location>> OnFocusLocation;  // the highest open cash game, or none
  const std::vector<Ref<AreaMapComponent>>& areaMaps() const { return activeAreaList_; }
  glm::vec2 screenSize() const { return screenSize_; }
  Ref<Panel> getUIPannel() const { return uiPanel_; }
  int GetOrderId(const std::string& uid) const;  // an area's place in the strip
  /// Brings an area map into view; navType tells what moved the strip.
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
  void ShowTableLook();
  void ShowWorldMap(bool show, bool atOnce = false);  // slides it, unless it is so already
  std::string PlaceOnWorldMap() const;                // where he comes from
  void ListenToLevels(bool listen);
  Routine DelayOpenNamePopup();
  void ListenToLogin(bool listen);
  void LoaderPlaySelected();
  void LoaderFbSelected();
  void LoaderEmailSelected();
  void HandleFacebookError(std::string error);
  void OnHeartbeatComplete(Json reply);
  void OnSaloonMaintenance(Json reply);

  // player_navigation_controller_start.cpp: where the start leads, and the tags for campaigns.
  bool RouteStart();
  bool FollowPushAction();
  void SelectLastArea();
  std::string GetHighestAreaToShowOnLoad() const;

  // player_navigation_controller_ways.cpp: the ways between maps and tables.
  void TravelInTutorial();
  void SitDownInTutorial();
  void EnterSaloon(Location::LocationType type);
  void EnterTable(const Ref<Location>& saloon, const std::string& gameId);
  void StartPokerNow(Json gameData);
  void OnPokerGameReceived(Json gameData);
  void KeepNextGame(const std::string& gameId, const std::string& uid, int64_t buyIn);
  void StartPoker(std::string gameId, std::string uid, bool isPlayNow);
  void StartBlackjack();
  Routine DestroyGamesAndContinue();

  // player_navigation_controller_scenes.cpp: the maps' scenes.
  void CreatePanel();
  void StartLoginAndLoadingState();
  Ref<WorldMapComponent> AddWorldMap();
  bool LoadWorldNavResources();
  bool HasAreaMaps() const;  // a strip could be shown
  void BuildAreaMaps();
  Ref<AreaMapComponent> AddAreaMap(Area& area);
  Ref<AreaMapComponent> FindAreaMap(const std::string& uid) const;
  void ShowAreaMaps(bool show);  // brought up to date, with their drag area; or all hidden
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
  void ShowWhatWaited();  // for the loading screen to go

  STATE state_ = STATE::NONE;
  STATE fromState_ = STATE::WORLD_MAP;  // where the tables lead back to
  bool inited_ = false;
  bool topbarInited_ = false;

  Shared<NavData> data_;
  std::vector<LocationState> locationStates_;

  // The table that is asked for next.
  bool preSelectGame_ = false;
  std::string preSelectedGameId_;
  std::string preSelectedUid_;
  int64_t preSelectBuyIn_ = 0;  // of Spin&Play
  int64_t nextBuyIn_ = 0;       // the same for the game that is kept
  bool returning_ = false;      // from the tables, at the end of the frame

  // The maps' scenes.
  Ref<Camera> uiCamera_;
  Ref<Panel> uiPanel_;
  glm::vec2 screenSize_{0, 0};
  std::vector<TemplateRef> worldMapRegionSectionResourceObjects_;
  Ref<AreaHolderComponent> areaHolderComponent_;
  std::vector<Ref<AreaMapComponent>> activeAreaList_;  // the strip, left to right
};
