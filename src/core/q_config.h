#pragma once

#include <string>

#include "engine/data/json.h"
#include "engine/scene/manager.h"

/// What differs between builds and server environments: a profile of settings/profiles.json.
struct BaseConfig {
  std::string name;
  std::string apiUrl;  // ends in "/api/"
  std::string developerName;
  std::string appUrl;  // the page of its store
  std::string appVersion;
  std::string versionSuffix;
  std::string googlePingUrl, dsvPingUrl;
  std::string buildPlatform;   // one of QConfig's platforms
  std::string deviceProvider;  // "android", "ios", "amazon_kindle", "steam" or "web"
  std::string buildVersion;
  std::string apiManagerProfile;
  bool cleanCache = false;
  bool dynamicAssets = false;
  bool disableFacebookButtons = false;
  std::string helpShiftApiKey, helpShiftDomain, helpshiftAppId;
  std::string packageName;
  bool gameDebug = false;
  std::string gameAnalyticsGameKey, gameAnalyticsSecretKey;
  std::string pwApplicationCode, googleProjectCode;
  std::string storeType;
  std::string appsflyerDevkey, appId;
  int assetVersion = 0;
  bool instantPoker = false;  // straight to a table at the location
  std::string location;
  bool randomUser = false;
  bool skipTutorial = false;
  bool autoPoker = false;
  bool debugConnection = false;
  bool isTeaser = false;
  std::string envKey, collectUrl, engageUrl;
  std::string urlContact, urlLegal, urlSupport;  // the backend may replace them
  std::string urlForgotPassword;

  std::string crashReportKey;
  std::string unusableDeviceId;  // of devices that all tell the same one

  /// As analytics name it: the one of the active profile, but for Gameroom.
  std::string GetBuildPlatform() const;
};

/// Holds the active profile. Until one is selected it is that of the local server.
class QConfig : public Manager<QConfig> {
 public:
  static constexpr const char* PLATFORM_FACEBOOK = "facebook";
  static constexpr const char* PLATFORM_FACEBOOK_GAMEROOM = "facebook_gameroom";
  static constexpr const char* PLATFORM_ANDROID = "android";
  static constexpr const char* PLATFORM_IOS = "ios";
  static constexpr const char* PLATFORM_STANDALONE = "standalone";
  static constexpr const char* PLATFORM_STEAM = "steam";
  static constexpr const char* PLATFORM_AMAZON_KINDLE = "amazon_kindle";
  static constexpr const char* PLATFORM_PLINGA = "plinga";

  static BaseConfig& Config() { return Instance().config_; }

  /// Selects a profile by its name. Without such a one it says so and changes nothing.
  bool Init(const std::string& configType);
  /// The profile of this kind of device for a server: "LiveServerConfig".
  bool InitWithServerType(const std::string& serverType);

 private:
  void OnCreate() override;

  BaseConfig config_;
};
