#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/drawing/picture.h"
#include "engine/scene/manager.h"

class Area;
class Camera;
class Location;
class TopBarComponent;
struct DialogueSettings;
struct Notification;

/// The hub of the screens that stay: it owns the top bar, opens the popups that several rooms ask
/// for, passes on what rooms tell each other without knowing each other, and takes the back key.
class TopBarController : public Manager<TopBarController> {
 public:
  // The top bar: none until InitTopbar().
  Ref<TopBarComponent> topBarComponent;
  Ref<Object> mTopBar;
  Ref<Camera> topBarCamera;     // which draws its layer
  void InitTopbar();            // during the login
  void StartTopbar();           // when the world map is shown for the first time
  void ShowBlocker(bool show);  // over the whole game, while Facebook asks its question
  glm::vec3 GetPositionProfileButton() const;
  float BarHeight() const;  // in UI pixels; 0 as long as the login screen hides it

  // Told by one room, heard by others. Each event is raised by the operation beside it.
  Event<int> OnNotificationUpdateEvent;  // unseen messages
  void OnUpdateNotifications(int amount) { OnNotificationUpdateEvent(amount); }
  Event<int> OnNotificationIconUpdateEvent;
  void OnNotificationIconUpdate(int amount) { OnNotificationIconUpdateEvent(amount); }
  Event<int> OnAchievementUpdateEvent;  // those to claim
  void OnUpdateAchievements(int amount) { OnAchievementUpdateEvent(amount); }
  Event<> OnInventoryOpenedEvent;
  void OnInventoryOpened() { OnInventoryOpenedEvent(); }
  /// A counter ("gold", "chips" or "xp") holds back what is still on its way to it.
  Event<std::string, int64_t> OnReserveValueEvent;
  void OnReserverValue(std::string type, int64_t value) {
    OnReserveValueEvent(std::move(type), value);
  }
  Event<std::string> OnBlackjackInfoPopupClosedEvent;  // "play"
  void OnBlackjackInfoPopupClosed(std::string action) {
    OnBlackjackInfoPopupClosedEvent(std::move(action));
  }
  Event<> OnClosedHatSelectionPopupEvent;
  void OnClosedHatSelectionPopup() { OnClosedHatSelectionPopupEvent(); }
  Event<> OnAppliedHatSelectionPopupEvent;
  void OnAppliedHatSelectionPopup() { OnAppliedHatSelectionPopupEvent(); }
  Event<> OnPlayCooldownPopupEvent;
  void OnPlayCooldownPopup() { OnPlayCooldownPopupEvent(); }
  Event<> OnClosedCooldownPopupEvent;
  void OnClosedCooldownPopup() { OnClosedCooldownPopupEvent(); }
  Event<> OnCloseExitRoomPopupEvent;
  void OnCloseExitRoomPopup() { OnCloseExitRoomPopupEvent(); }
  Event<bool, int> OnExitRoomLeavePopupEvent;  // to switch tables?, and the table's view id
  void OnExitRoomLeavePopup(bool isSwitch, int viewId) {
    OnExitRoomLeavePopupEvent(isSwitch, viewId);
  }
  Event<bool, bool, bool, Ref<Area>> OnShowQuickNavButtonEvent;
  void ShowQuickNavButton(bool show, bool leftArrow, bool rightArrow, Ref<Area> area) {
    OnShowQuickNavButtonEvent(show, leftArrow, rightArrow, std::move(area));
  }
  Event<DialogueSettings> OnOpenDefaultPopup;
  void OpenDefaultPopup(DialogueSettings settings);
  /// Asks for the full-screen loading overlay, or takes one such request back.
  Event<bool, std::string, float, bool, float> OnToggleLoadingEvent;
  void ToggleLoading(bool toggle, std::string message = "", float restartTimeInSeconds = 0,
                     bool clearQ = false, float removeTimeInSeconds = 0) {
    OnToggleLoadingEvent(toggle, std::move(message), restartTimeInSeconds, clearQ,
                         removeTimeInSeconds);
  }
  // A heads-up table listens.
  Event<> OnHeadsupEndGamePopupNewGameEvent, OnHeadsupRematchPopupExitEvent, OnRematchRequestEvent,
      OnHeadsupEndGamePopupExitEvent;

  // Popups. Unless told otherwise they are shown at once, on top of what is open.
  void Open(const std::string& popup, const Value& argument = {}, bool instant = true);
  void OpenProfilePopup(int64_t userId);
  void OpenAchievementMenu();
  void OpenBadUserNamePopup();
  void OpenFreeCurrencyDialog();
  void OpenHandRanksMenu();
  void OpenNamePopup(bool manualTriggered);  // unless the player asked for it, it waits its turn
  void OpenNotificationMenu();
  void OpenQuitGameDialog();
  void OpenReportNamePopup(int64_t userId);
  void OpenInviteFriendsPopup(const std::string& excludedIds);
  void OpenBlackjackInfoPopup(Ref<Location> location);
  void OpenItemBoughtPopup();
  void OpenSaloonClosedPopup();
  void OpenHatSelectionPopup(int64_t bigWinId);
  void OpenLeaderboard();
  void OpenPokerChatMenu();
  void OpenLbResultPopup(const Shared<Notification>& notification);
  void OpenBigWinClaimPopup(const Shared<Notification>& notification);
  void OpenShareImageDialog(const Shared<Picture>& picture, const std::string& message);
  void OnOpenLeaderBoardPopup(int64_t bigWinId, bool lockedByLevel, bool lockedByTime, bool inPoker,
                              bool justInfo);
  void OnOpenCooldownPopup(double timeLeft, int goldPrize, int64_t bigWinId);
  void OpenExitRoomPopup(int64_t money, Ref<Location> location);
  void CloseSaloonInfoPopup();
  void CloseBlackjackInfoPopup();
  void ClosedHatSelectionPopup();
  void ResetBigwinLeaderboardCache();

 private:
  void OnCreate() override;
  void GoBack();
};
