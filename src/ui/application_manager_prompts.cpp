#include "core/q_config.h"
#include "core/ui_tools.h"
#include "net/time_manager.h"
#include "net/user_game_info.h"
#include "platform/device.h"
#include "platform/push.h"
#include "ui/application_manager.h"
#include "ui/popups/popup_manager.h"

namespace {
constexpr const char* timesRateShownKey = "timesRateShown";
constexpr const char* pushTriggeredKey = "pushTriggered";
constexpr const char* sessionsKey = "sessionsCounter";
constexpr double minSecondsBeforeRating = 60;                  // seconds after the start
constexpr double minSecondsBetweenPushPrompts = 25 * 60 * 60;  // seconds after a registration
}  // namespace

bool ApplicationManager::RatePopupAllowed() {
  if (hasAskedForRating_ || World::Current().time() < minSecondsBeforeRating) return false;
  if (PopupManager::IsPlaying()) return false;
  if (Device::Instance().isDesktop ||
      IsBuiltFor(Platform::Facebook, Platform::Standalone, Platform::Steam, Platform::Plinga))
    return false;
  const int level = UserGameInfo::Instance().level(), times = TimesRateShown();
  hasAskedForRating_ = (level >= 5 && times <= 0) || (level >= 10 && times == 1);
  return hasAskedForRating_;
}
int ApplicationManager::TimesRateShown() const { return Store::GetInt(timesRateShownKey); }
void ApplicationManager::SetTimesRateShown(int times) { Store::SetInt(timesRateShownKey, times); }
void ApplicationManager::AppRated(bool pressedYes) {
  SetTimesRateShown(pressedYes ? 2 : TimesRateShown() + 1);
}

bool ApplicationManager::PushPopupAllowed(int actionId) {
  if (IsBuiltFor(Platform::Facebook, Platform::Standalone)) return false;
  if (UITools::UnixTimeNow() - PushTriggered() < minSecondsBetweenPushPrompts ||
      acceptedPushNotification())
    return false;
  Store::SetFloat(pushTriggeredKey, 0);
  if (actionId == BONUS_COLLECT_PUSH || actionId == BIGWIN_PUSH || actionId == HIGH_ROLLER_PUSH)
    return false;
  if (actionId != GENERAL_PUSH) return true;
  if (Store::GetInt(sessionsKey) > 0) return false;
  Store::SetInt(sessionsKey, 1);
  return true;
}
void ApplicationManager::RegisterForPushNotification() {
  Push::Instance().Register();
  Store::SetFloat(pushTriggeredKey, float(UITools::UnixTimeNow()));
}
float ApplicationManager::PushTriggered() const { return Store::GetFloat(pushTriggeredKey); }
bool ApplicationManager::acceptedPushNotification() const {
  return !Push::Instance().token().empty();
}
