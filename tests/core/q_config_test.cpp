#include "core/q_config.h"

#include "core/launch.h"
#include "engine/data/settings.h"
#include "engine/network/http.h"
#include "rig/rig.h"

TEST(QConfig, SelectsAProfileByItsExactName) {
  struct Case {
    const char *profile, *name, *appVersion, *buildVersion, *versionSuffix, *buildPlatform;
  };
  constexpr Case cases[] = {
      {"AndroidLocalServerConfig", "AndroidLocalServer", "2.7.1", "android_v2.7.1", "dev:ann",
       "android"},
      {"AndroidLiveServerConfig", "AndroidLiveServer", "2.7.1", "android_live_v2.7.1", "l",
       "android"},
      {"SteamLocalServerConfig", "SteamLocalServerConfig", "2.7.1", "steam_v2.6.7", "d", "steam"},
      {"VantrelConfig", "AndroidAcceptServer", "2.6.0", "android_v2.6.0", "a", "android"},
      {"OstrelConfig", "OstrelConfig", "2.6.7", "ios_beta_v1.6.1", "l", "standalone"},
      {"WebPlayerPlingaLiveServerConfig", "WebPlayerPlingaLiveServerConfig", "2.7.1",
       "webplayer_v2.7.1", "l", "plinga"},
  };
  Rig rig;
  *thisBuild = {.version = "2.7.1", .developerName = "ann"};
  for (const Case& one : cases) {
    EXPECT_TRUE(QConfig::Instance().Init(one.profile));
    const BaseConfig& config = QConfig::Config();
    EXPECT_EQ(config.name, one.name);
    EXPECT_EQ(config.appVersion, one.appVersion);
    EXPECT_EQ(config.buildVersion, one.buildVersion);
    EXPECT_EQ(config.versionSuffix, one.versionSuffix);
    EXPECT_EQ(EnumName(config.buildPlatform), one.buildPlatform);
  }
  EXPECT_FALSE(QConfig::Instance().Init("vantrelConfig"));
  rig.ExpectErrors({"Debug config vantrelConfigdoes not exist"});
  EXPECT_TRUE(IsBuiltFor(Platform::Steam, Platform::Plinga));
}

TEST(QConfig, SelectsTheProfileForTheBuildsDevice) {
  Rig rig;
  thisBuild->isAmazon = thisBuild->isGameroom = true;
  EXPECT_TRUE(QConfig::Instance().InitWithServerType("LiveServerConfig"));
  EXPECT_EQ(QConfig::Config().name, "AmazonLiveServer");
  EXPECT_EQ(QConfig::Config().GetBuildPlatform(), "facebook_gameroom");
  EXPECT_FALSE(QConfig::Instance().InitWithServerType("LocalServerConfig"));
  rig.ExpectErrors({"AmazonLocalServerConfig"});
}

TEST(QConfig, UsesHttpsForAllRemoteBackends) {
  Rig rig;
  thisBuild->developerName = "evil.example/?";
  launch.server = "";
  const Json profiles = ReadSettings("profiles")["profiles"];
  EXPECT_EQ(profiles.size(), 32u);
  for (const auto& [name, row] : profiles.members()) {
    ASSERT_TRUE(QConfig::Instance().Init(name));
    const std::string& url = QConfig::Config().apiUrl;
    EXPECT_TRUE(url.starts_with("https://") && url.ends_with(".dustvale.example/api/")) << url;
    EXPECT_EQ(std::count(url.begin(), url.end(), '/'), 4) << url;
  }
  launch = {};
  QConfig::Instance().Init("AndroidLocalServerConfig");
  EXPECT_TRUE(IsOnThisMachine(QConfig::Config().apiUrl));
}
