#include "core/q_config.h"

#include <cctype>

#include "core/launch.h"
#include "engine/data/settings.h"
#include "engine/scene/class_table.h"

template class ClassTable<QConfig>;

namespace {
/// Replaces names in braces with their values, as in "android_v{version}".
std::string ReplacePlaceholders(std::string text, const Json& values) {
  for (size_t from; (from = text.find('{')) != text.npos;) {
    const size_t to = text.find('}', from);
    const std::string name = text.substr(from + 1, to - from - 1);
    text.replace(from, to - from + 1, values.Get(name, ""));
  }
  return text;
}

template <auto... fields>
void ReadMembers(const Json& from, BaseConfig& to) {
  (from.TryGet(MemberName<fields>(), to.*fields), ...);
}
void ReadProfile(const Json& from, BaseConfig& to) {
  using C = BaseConfig;
  ReadMembers<&C::name, &C::apiUrl, &C::appUrl, &C::appVersion, &C::versionSuffix,
              &C::googlePingUrl, &C::dsvPingUrl, &C::deviceProvider, &C::buildVersion,
              &C::apiManagerProfile, &C::cleanCache, &C::dynamicAssets, &C::disableFacebookButtons,
              &C::helpShiftApiKey, &C::helpShiftDomain, &C::helpshiftAppId, &C::packageName,
              &C::gameDebug, &C::pwApplicationCode, &C::googleProjectCode, &C::storeType,
              &C::appsflyerDevkey, &C::appId, &C::assetVersion, &C::instantPoker, &C::location,
              &C::randomUser, &C::skipTutorial, &C::autoPoker, &C::debugConnection, &C::isTeaser,
              &C::envKey, &C::collectUrl, &C::engageUrl, &C::urlContact, &C::urlLegal,
              &C::urlSupport, &C::urlForgotPassword, &C::crashReportKey, &C::unusableDeviceId,
              &C::gameAnalyticsGameKey, &C::gameAnalyticsSecretKey>(from, to);
  Parse(from.Get("buildPlatform", ""), to.buildPlatform);
}

BaseConfig MakeProfile(const Json& settings, const Json& row) {
  Json fields = Json::Object(settings["defaults"].members());
  const std::vector<Json>& names = settings["fields"].items();
  for (size_t i = 0; i < names.size(); ++i) fields.Add(names[i].As<std::string>(), row.at(i));
  if (row.size() > names.size())  // a few profiles have extra fields
    for (const auto& [name, value] : row.at(names.size()).members()) fields.Add(name, value);

  BaseConfig config;
  config.developerName = thisBuild->developerName;
  config.appVersion = thisBuild->version;
  Json values = Json::Object(settings["values"].members());
  // The hosting page may set the name, and it becomes part of a host name: keep only safe
  // characters.
  std::string machine = config.developerName;
  std::erase_if(machine,
                [](unsigned char letter) { return !std::isalnum(letter) && letter != '-'; });
  values.Add("developerName", machine);
  values.Add("version", config.appVersion);
  if (!launch.server.empty()) {
    values.Add("devNamed", launch.server + "/api/");
    values.Add("localAccounts", launch.server + "/password.html");
  }
  Json filled = Json::Object();
  for (const auto& [name, value] : fields.members())
    filled.Put(name,
               value.IsText() ? Json(ReplacePlaceholders(value.As<std::string>(), values)) : value);
  ReadProfile(filled, config);
  return config;
}
}  // namespace

std::string BaseConfig::GetBuildPlatform() const {
  return EnumName(thisBuild->isGameroom ? Platform::FacebookGameroom
                                        : QConfig::Config().buildPlatform);
}

void QConfig::OnCreate() { Init("AndroidLocalServerConfig"); }

bool QConfig::Init(const std::string& configType) {
  const Json settings = ReadSettings("profiles");
  const Json row = settings["profiles"][configType];
  if (!row) return LogError("Debug config " + configType + "does not exist"), false;
  config_ = MakeProfile(settings, row);
  return true;
}
bool QConfig::InitWithServerType(const std::string& serverType) {
  return Init((thisBuild->isAmazon ? "Amazon" : "Android") + serverType);
}

bool IsKindle() { return QConfig::Config().deviceProvider == "amazon_kindle"; }
