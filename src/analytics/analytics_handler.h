#pragma once

#include <string>

#include "engine/base/reply.h"
#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// What the game tells its analytics services.
class AnalyticsHandler : public Manager<AnalyticsHandler> {
 public:
  static constexpr const char* GOLD_CURRENCY_NAME = "gold";
  static constexpr const char* CHIPS_CURRENCY_NAME = "chips";

  /// Every event with its parameters, for the services. None is connected yet.
  Event<std::string, Json> OnRecordEvent;

  /// Calls back in a later frame, with whether the services are there.
  void Init(Reply<bool> onComplete);
  Json getEngagementData() const { return Json::Object(); }

  void RecordEvent(std::string name, Json parameters);
  void DeltaApplicationEvent(const std::string& appAction, const std::string& appActionType);
  void DeltaConnectionHandelingEvent(const std::string& connectionStatus,
                                     const std::string& connectionType,
                                     const std::string& connectionError,
                                     float connectionRecoveryTime,
                                     const std::string& lastServiceCalled);
  void DeltaEconomyBalanceEvent(const std::string& virtualCurrencyType,
                                const std::string& economyTransactionType,
                                int64_t economyTransaction);
  void AppsflyerCheck3DRetention(int64_t /*accountCreationDate*/) {}
  void AppsflyerCheckFirstDayRetention3thLogin(int64_t /*accountCreationDate*/,
                                               int /*sessionCount*/) {}
  void DeltaTutorialEvent(const std::string& tutorialName, const std::string& tutorialType);
  void DeltaUIEvent(const std::string& name, const std::string& action, const std::string& type,
                    const std::string& location);
  void DeltaScreenEvent(const std::string& screenName, const std::string& screenType);
  void DeltaNavigationEvent(const std::string& navigateFrom, const std::string& navigateTo,
                            const std::string& navigationType, const std::string& lockedStatus);
  void LogGoogleUserScreen(const std::string& screen);  // the player sees another one
  void DeltaOptionsEvent(const std::string& musicStatus, const std::string& sfxStatus);
  void DeltaLoadingContent(const std::string& loadingType, int loadingTime, bool loadingAllContent);
  void DeltaLoadingSingleFile(const std::string& loadingType, int loadingTime,
                              const std::string& loadingFileName, bool loadingFromCache);
  void DeltaItemBought(const std::string& itemType, const std::string& itemName,
                       const std::string& characterGender, int64_t itemId, int itemAmount,
                       int64_t itemBoughtVirtualCurrencyAmount,
                       const std::string& itemBoughtVirtualCurrencyName,
                       const std::string& itemBoughtVirtualCurrencyType, bool isSale);
  void DeltaItemCollected(const std::string& itemCollectedSource, const std::string& itemType,
                          const std::string& itemName, const std::string& characterGender,
                          int64_t itemId, int itemAmount, int64_t itemBoughtVirtualCurrencyAmount,
                          const std::string& itemBoughtVirtualCurrencyName,
                          const std::string& itemBoughtVirtualCurrencyType, bool isSale);

  static std::string GetDeltaTimeStampFromUnixTime(int64_t unixTime);  // "1970-01-01 00:00:00.000"
};
