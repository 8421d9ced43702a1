#pragma once

#include <string>

#include "core/stored_option.h"
#include "engine/base/callback.h"
#include "engine/data/json.h"
#include "engine/drawing/picture.h"
#include "engine/scene/manager.h"

/// Handles the application's life cycle: pauses, restarts and heartbeats. It also keeps the
/// player's options, decides when to ask for a rating or for push notifications, and opens the
/// support desk and web pages.
class ApplicationManager : public Manager<ApplicationManager> {
 public:
  void Init();  // installs the support desk
  void RestartGame();
  /// While a payment with real money is under way, a long pause doesn't restart the client.
  void PurchaseMode(bool on) { purchaseMode_ = on; }
  bool isHelpshiftInstalled() const;

  /// Raised after a pause that didn't restart the client, with its length in seconds.
  Event<double> OnApplicationResumedAfterSecondsAction;

  /// Sends a heartbeat. The first call also starts the regular ones.
  void CallHeartBeat();
  /// Sends a heartbeat now, then more frequent ones for three minutes.
  void IncreaseHeartbeatRateForPayment();
  /// Whether heartbeats also ask for special offers: not while one is running.
  bool asksForOffers = true;

  /// Passes the screen's picture at the end of this frame.
  Routine TakeScreenShot(Callback<Shared<Picture>> onComplete);

  // The player's options.
  bool chatSuggestions() const { return !disableChat() && chatSuggestions_.IsOn(); }
  void SetChatSuggestionToggle() { chatSuggestions_.Toggle(); }
  bool disableChat() const { return disableChat_.IsOn(); }
  void SetDisableChatToggle();
  Event<bool> OnChatDisabledOption;
  bool disableHandIndicator() const { return disableHandIndicator_.IsOn(); }
  void SetHandIndicatorToggle() { disableHandIndicator_.Toggle(); }
  bool disableHatAnimations() const { return disableHatAnimations_.IsOn(); }
  void SetHatAnimationsToggle() { disableHatAnimations_.Toggle(); }
  /// 1: 60 frames a second, otherwise 30.
  int HighPerformance() const { return highPerformance_.value(); }
  void ToggleHighPerformance();

  // Asking for a rating.
  /// Whether to ask now: at most once per run.
  bool RatePopupAllowed();
  int TimesRateShown() const;  // 1: closed once without an answer, 2: never ask again
  void SetTimesRateShown(int times);
  void AppRated(bool pressedYes);

  // Asking for push notifications.
  static constexpr int BONUS_COLLECT_PUSH = 1;
  static constexpr int BIGWIN_PUSH = 2;
  static constexpr int HIGH_ROLLER_PUSH = 3;
  static constexpr int GENERAL_PUSH = 4;
  bool PushPopupAllowed(int actionId);
  void RegisterForPushNotification();
  float PushTriggered() const;  // device time of the last registration, in seconds
  bool acceptedPushNotification() const;

  // The support desk.
  void OpenCustomerService();
  void OpenContactForm();
  Json getMetaDataForSupport() const;  // facts about the player and the device
  Event<int> OnNotificationCount;      // the number of unread messages
  void ResetNotificationCount() { OnNotificationCount(0); }

  // Web pages.
  void OpenLegal();
  void OpenForgotPassword();
  /// Opens web pages and app store pages; any other address is only logged.
  void OpenUrl(const std::string& url);

 private:
  void OnCreate() override;
  void OnFrame() override;
  void OnPause(bool paused) override;
  void Resume();
  void ApplyFrameRate();
  void PollUnreadCount();
  /// Shows an address that the device couldn't open, so that the player can open it elsewhere.
  void OnOpenFailed(std::string url);
  void didReceiveNotificationCount(std::string count);
  void didReceiveInAppNotificationCount(std::string count);

  StoredOption chatSuggestions_{"ChatSuggestions", 1};
  StoredOption disableChat_{"DisableChat", 0};
  StoredOption disableHandIndicator_{"DisableHandIndicator", 0};
  StoredOption disableHatAnimations_{"DisableHatAnimations", 0};
  StoredOption highPerformance_{"HighPerformance", 1};

  bool purchaseMode_ = false;
  bool helpShiftActive_ = false;  // the support desk was opened since the last pause
  double pauseTime_ = 0;          // Unix time in seconds; 0: not paused

  double lastHeartbeatTime_ = -1;  // TimeManager::Running(); -1: no heartbeat yet
  int heartbeatInterval_ = 40;
  double fastHeartbeatStart_ = 0;  // TimeManager::Running() when the faster heartbeats began
  bool fasterHeartbeat_ = false;

  bool hasAskedForRating_ = false;      // whether this run has asked for a rating
  double secondsSinceUnreadCount_ = 0;  // seconds since the unread count was requested
};
