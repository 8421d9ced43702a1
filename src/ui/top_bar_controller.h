#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

class Area;
struct DialogueSettings;

/// Controls of the top bar and of the maps, which rooms show and hide.
enum class BarPart { MapButtons, BackButton, PlayNowButton, ShopButton, ConnectionBar, Blocker };

/// The hub of the screens that stay: it passes on what rooms tell each other without knowing each
/// other, and takes the back key.
class TopBarController : public Manager<TopBarController> {
 public:
  Ref<Object> mTopBar;      // none until the login
  float BarHeight() const;  // in UI pixels; 0 as long as the login screen hides it
  glm::vec3 GetPositionProfileButton() const;

  // Told by one room, heard by others. Each event is raised by the operation beside it.
  Event<BarPart, bool> OnShowPart;
  void Show(BarPart part, bool show) { OnShowPart(part, show); }
  Event<> OnStartTopbar;  // the world map is shown for the first time
  void StartTopbar() { OnStartTopbar(); }
  Event<int> OnShowTableSwitchButtons;  // between so many tables at most; 0: none
  void ShowTableSwitchButtons(int tableLimit) { OnShowTableSwitchButtons(tableLimit); }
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
  void ReserveValue(std::string type, int64_t value) {
    OnReserveValueEvent(std::move(type), value);
  }
  Event<> OnClosedHatSelectionPopupEvent;
  void OnClosedHatSelectionPopup() { OnClosedHatSelectionPopupEvent(); }
  Event<> OnAppliedHatSelectionPopupEvent;
  void OnAppliedHatSelectionPopup() { OnAppliedHatSelectionPopupEvent(); }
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

 private:
  void OnCreate() override;
  void GoBack();
};
