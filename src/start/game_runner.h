#pragma once

#include <string>

#include "engine/base/process_wide.h"
#include "engine/scene/manager.h"

/// Starts the game, at launch and after each restart. The entry scene sets the public fields; the
/// page that hosts a web build calls the operations.
class GameRunner : public Manager<GameRunner> {
 public:
  enum class ServerType { LocalServerConfig, AcceptServerConfig, LiveServerConfig };
  enum class WebPlatformType { Facebook, Standalone, Plinga };
  enum class RunType { NOTHING, START };

  std::string bundleVersion;
  ServerType serverType = ServerType::LocalServerConfig;
  std::string developerName;
  RunType runType = RunType::START;
  bool IsAmazon = false;
  bool IsGameroom = false;
  bool IsWebPlayer = false;  // wait until the hosting page has named the server
  WebPlatformType mWebPlatformType = WebPlatformType::Facebook;

  static inline ProcessWide<std::string> SESSION_ID;  // stays the same until the program ends

  // Called by the hosting page.
  void RequestPlatformType();
  void SetWebPlatform(std::string platform);
  void SetServerType(std::string type);
  void SetSessionID(std::string id);
  void SetDeveloperName(std::string name) { developerName = std::move(name); }
  void SetLanguage(std::string code);
  void OpenShop(std::string shopType);
  void LogOut();

 private:
  void OnCreate() override;
  void OnStart() override;

  void PublishBuildFacts() const;
  bool SelectProfile();
  Routine CheckNetwork();
  void ContinueStart();
  Routine StartRunStates();
};
