#include "analytics/analytics_handler.h"

#include <fmt/chrono.h>

#include "core/debug_logger.h"
#include "engine/scene/class_table.h"
#include "net/user_game_info.h"
#include "ui/hints/hints_controller.h"

template class ClassTable<AnalyticsHandler>;

void AnalyticsHandler::Init(Reply<bool> onComplete) {
  CallLater("init", 0, [=] { onComplete(false); });
}
void AnalyticsHandler::RecordEvent(std::string name, Json parameters) {
  OnRecordEvent(std::move(name), std::move(parameters));
}

void AnalyticsHandler::DeltaApplicationEvent(const std::string& appAction,
                                             const std::string& appActionType) {
  RecordEvent("applicationAction",
              Json::Object({{"appAction", appAction}, {"appActionType", appActionType}}));
}
void AnalyticsHandler::DeltaConnectionHandelingEvent(const std::string& connectionStatus,
                                                     const std::string& connectionType,
                                                     const std::string& connectionError,
                                                     float connectionRecoveryTime,
                                                     const std::string& lastServiceCalled) {
  Json parameters =
      Json::Object({{"connectionStatus", connectionStatus}, {"connectionType", connectionType}});
  if (!connectionError.empty()) parameters.Put("connectionError", connectionError);
  if (!lastServiceCalled.empty()) parameters.Put("lastServiceCalled", lastServiceCalled);
  if (connectionRecoveryTime > 0)
    parameters.Put("connectionRecoveryTime", double(connectionRecoveryTime));
  RecordEvent("connectionHandeling", parameters);
}
void AnalyticsHandler::DeltaEconomyBalanceEvent(const std::string& virtualCurrencyType,
                                                const std::string& economyTransactionType,
                                                int64_t economyTransaction) {
  if (HintsController::Instance().IsTutorialActive()) return;
  RecordEvent("economyBalance", Json::Object({{"virtualCurrencyType", virtualCurrencyType},
                                              {"economyTransactionType", economyTransactionType},
                                              {"economyTransaction", economyTransaction}}));
}
void AnalyticsHandler::DeltaTutorialEvent(const std::string& tutorialName,
                                          const std::string& tutorialType) {
  RecordEvent("tutorial",
              Json::Object({{"tutorialName", tutorialName}, {"tutorialType", tutorialType}}));
}
void AnalyticsHandler::DeltaUIEvent(const std::string& name, const std::string& action,
                                    const std::string& type, const std::string& location) {
  RecordEvent(
      "uiInteraction",
      Json::Object(
          {{"UIName", name}, {"UIAction", action}, {"UIType", type}, {"UILocation", location}}));
}
void AnalyticsHandler::DeltaScreenEvent(const std::string& screenName,
                                        const std::string& screenType) {
  RecordEvent("showScreen", Json::Object({{"screenName", screenName}, {"screenType", screenType}}));
}
void AnalyticsHandler::DeltaNavigationEvent(const std::string& navigateFrom,
                                            const std::string& navigateTo,
                                            const std::string& navigationType,
                                            const std::string& lockedStatus) {
  RecordEvent("navigationEvent", Json::Object({{"navigateFrom", navigateFrom},
                                               {"navigateTo", navigateTo},
                                               {"navigationType", navigationType},
                                               {"lockedStatus", lockedStatus}}));
}
void AnalyticsHandler::LogGoogleUserScreen(const std::string& screen) {
  DebugLogger::LogGameEvent("Player sees:" + screen);
}
void AnalyticsHandler::DeltaOptionsEvent(const std::string& musicStatus,
                                         const std::string& sfxStatus) {
  RecordEvent("options", Json::Object({{"musicStatus", musicStatus}, {"sfxStatus", sfxStatus}}));
}
void AnalyticsHandler::DeltaLoadingContent(const std::string& loadingType, int loadingTime,
                                           bool loadingAllContent) {
  Json parameters = Json::Object({{"loadingType", loadingType}});
  if (loadingTime > 0) parameters.Put("loadingTime", loadingTime);
  parameters.Put("loadingAllContent", loadingAllContent);
  parameters.Put("isNewUser", UserGameInfo::Instance().isNew());
  RecordEvent("loading", parameters);
}
void AnalyticsHandler::DeltaLoadingSingleFile(const std::string& loadingType, int loadingTime,
                                              const std::string& loadingFileName,
                                              bool loadingFromCache) {
  Json parameters = Json::Object({{"loadingType", loadingType}});
  if (loadingTime > 0) parameters.Put("loadingTime", loadingTime);
  parameters.Put("loadingFileName", loadingFileName);
  parameters.Put("loadingFromCache", loadingFromCache);
  parameters.Put("isNewUser", UserGameInfo::Instance().isNew());
  RecordEvent("loading", parameters);
}
void AnalyticsHandler::DeltaItemBought(const std::string& itemType, const std::string& itemName,
                                       const std::string& characterGender, int64_t itemId,
                                       int itemAmount, int64_t itemBoughtVirtualCurrencyAmount,
                                       const std::string& itemBoughtVirtualCurrencyName,
                                       const std::string& itemBoughtVirtualCurrencyType,
                                       bool isSale) {
  RecordEvent("itemBought",
              Json::Object({{"itemAmount", itemAmount},
                            {"itemType", itemType},
                            {"itemName", itemName},
                            {"characterGender", characterGender},
                            {"itemId", itemId},
                            {"itemBoughtVirtualCurrencyAmount", itemBoughtVirtualCurrencyAmount},
                            {"itemBoughtVirtualCurrencyName", itemBoughtVirtualCurrencyName},
                            {"itemBoughtVirtualCurrencyType", itemBoughtVirtualCurrencyType},
                            {"isSale", isSale}}));
}
void AnalyticsHandler::DeltaItemCollected(const std::string& itemCollectedSource,
                                          const std::string& itemType, const std::string& itemName,
                                          const std::string& characterGender, int64_t itemId,
                                          int itemAmount, int64_t itemBoughtVirtualCurrencyAmount,
                                          const std::string& itemBoughtVirtualCurrencyName,
                                          const std::string& itemBoughtVirtualCurrencyType,
                                          bool isSale) {
  RecordEvent("itemCollected",
              Json::Object({{"itemCollectedSource", itemCollectedSource},
                            {"itemAmount", itemAmount},
                            {"itemType", itemType},
                            {"itemName", itemName},
                            {"characterGender", characterGender},
                            {"itemId", itemId},
                            {"itemBoughtVirtualCurrencyAmount", itemBoughtVirtualCurrencyAmount},
                            {"itemBoughtVirtualCurrencyName", itemBoughtVirtualCurrencyName},
                            {"itemBoughtVirtualCurrencyType", itemBoughtVirtualCurrencyType},
                            {"isSale", isSale}}));
}

std::string AnalyticsHandler::GetDeltaTimeStampFromUnixTime(int64_t unixTime) {
  return fmt::format("{:%Y-%m-%d %H:%M:%S}.000", fmt::gmtime(std::time_t(unixTime)));
}
