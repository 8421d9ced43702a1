#pragma once

#include <string>

#include "engine/manager.h"
#include "ui/popups/dialogue_settings.h"

/// Passes on what the rooms ask of the top bar and of the screens above all.
class TopBarController : public Manager<TopBarController> {
 public:
  Event<bool, std::string, float, bool, float> OnToggleLoadingEvent;
  Event<std::string, int64_t> OnReserveValueEvent;
  Event<DialogueSettings> OnOpenDefaultPopup;

  void InitTopbar() {}

  /// Asks for the full-screen loading overlay, or takes one such request back.
  void ToggleLoading(bool toggle, std::string message = "", float restartTimeInSeconds = 0,
                     bool clearQ = false, float removeTimeInSeconds = 0) {
    OnToggleLoadingEvent(toggle, std::move(message), restartTimeInSeconds, clearQ,
                         removeTimeInSeconds);
  }
  /// A counter ("gold" or "chips") holds back what is still on its way to it.
  void OnReserverValue(std::string type, int64_t value) {
    OnReserveValueEvent(std::move(type), value);
  }
  void OpenBadUserNamePopup() { Log(LogLevel::Info, "there is no BadUserNamePopup yet"); }
};
