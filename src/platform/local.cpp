#include "platform/local.h"

#include "engine/scene/class_table.h"

namespace {
std::string Joined(const std::vector<std::string>& texts) {
  return fmt::format("{}", fmt::join(texts, " "));
}
}  // namespace

Purchases& Purchases::Instance() { return WorldSingleton<LocalPurchases>(); }
CrashReports& CrashReports::Instance() { return WorldSingleton<LocalCrashReports>(); }
SupportDesk& SupportDesk::Instance() { return WorldSingleton<LocalSupportDesk>(); }
Push& Push::Instance() { return WorldSingleton<LocalPush>(); }
Facebook& Facebook::Instance() { return WorldSingleton<LocalFacebook>(); }
GamesServices& GamesServices::Instance() { return WorldSingleton<LocalGamesServices>(); }
KindleGames& KindleGames::Instance() { return WorldSingleton<LocalKindleGames>(); }
Steam& Steam::Instance() { return WorldSingleton<LocalSteam>(); }
WebPage& WebPage::Instance() { return WorldSingleton<LocalWebPage>(); }
EventAnalytics& EventAnalytics::Instance() { return WorldSingleton<LocalEventAnalytics>(); }
Attribution& Attribution::Instance() { return WorldSingleton<LocalAttribution>(); }
WebAnalytics& WebAnalytics::Instance() { return WorldSingleton<LocalWebAnalytics>(); }
AppAnalytics& AppAnalytics::Instance() { return WorldSingleton<LocalAppAnalytics>(); }

void LocalCrashReports::Start(const std::string&, size_t most, const std::string& version) {
  RecordCall("Start", version);
  maxBreadcrumbs_ = most;
}
void LocalCrashReports::LeaveBreadcrumb(const std::string& text) {
  breadcrumbs.push_back(text);
  while (breadcrumbs.size() > maxBreadcrumbs_) breadcrumbs.pop_front();
}
void LocalCrashReports::SetUser(const std::string& id, const std::string& name,
                                const std::string& email) {
  RecordCall("SetUser", id, name, email);
}

void LocalSupportDesk::Install(const std::string&, const std::string& domain,
                               const std::string& appId, const std::string& receiver,
                               const Json& settings) {
  RecordCall("Install", domain, appId, receiver, settings.Print());
  receiver_ = receiver;
}
void LocalSupportDesk::RecordFacts(std::string_view operation, const Json& about) {
  RecordCall(operation);
  facts = about;
}
void LocalSupportDesk::RequestUnreadCount() {
  if (!failure.empty()) throw std::runtime_error(failure);
  AnswerLater([this] {
    HandleExternalCall(receiver_, "didReceiveNotificationCount", std::to_string(unread));
  });
}

void LocalPush::Register() {
  RecordCall("Register");
  AnswerLater([this] {
    if (!failure.empty()) return OnFailed(failure);
    token_ = "local-" + hardwareId_;
    OnRegistered(token_);
  });
}

void LocalGamesServices::SignIn(bool silent, Done done) {
  RecordCall("SignIn", silent);
  AnswerLater([=, this] {
    signedIn_ = failure.empty();
    done(failure);
  });
}
void LocalGamesServices::LoadQuests(Callback<std::vector<Quest>> done) {
  AnswerLater([=] { done({}); });
}
void LocalGamesServices::ClaimMilestone(const std::string& quest, const std::string& milestone,
                                        Done done) {
  RecordCall("ClaimMilestone", quest, milestone);
  AnswerLater([=, this] { done(failure); });
}

void LocalKindleGames::Start() {
  RecordCall("Start");
  AnswerLater([this] {
    ready_ = failure.empty();
    if (ready_) OnReady();
    else OnNotReady(failure);
  });
}
void LocalKindleGames::LoadAchievements(Callback<std::vector<Achievement>, std::string> done) {
  AnswerLater([=, this] { done(achievements, failure); });
}
void LocalKindleGames::SetProgress(const std::string& id, double percent,
                                   Callback<std::string> done) {
  RecordCall("SetProgress", id, percent);
  AnswerLater([=, this] { done(failure); });
}

void LocalWebPage::Call(const std::string& function, const std::vector<std::string>& texts) {
  RecordCall(function, Joined(texts));
}

void LocalEventAnalytics::Start(const Settings& wanted) {
  RecordCall("Start", wanted.version, wanted.userId);
  settings = wanted;
  if (!failure.empty()) throw std::runtime_error(failure);
}
void LocalEventAnalytics::Record(const std::string& event, const Json& parameters) {
  events.push_back({event, parameters, settings.clock ? settings.clock() : 0});
  if (events.size() > maxRecordedCalls) events.pop_front();
}
void LocalEventAnalytics::Engage(const std::string& point, const Json& parameters,
                                 Callback<Json> done) {
  RecordCall("Engage", point, parameters.Print());
  AnswerLater([=, this] { done(answer); });
}

void LocalAttribution::Start(const Settings& settings) {
  RecordCall("Start", settings.appId, settings.currency, settings.userId, settings.pushSender);
}
void LocalAttribution::LoadConversion(Callback<std::string> data, Callback<std::string> failed) {
  RecordCall("LoadConversion");
  AnswerLater([=, this] {
    if (!failure.empty()) failed(failure);
    else if (!conversion.empty()) data(conversion);
  });
}
void LocalAttribution::Track(const std::string& event, const Fields& values) {
  std::vector<std::string> texts{event};
  for (const auto& [name, value] : values) texts.push_back(name + "=" + value);
  RecordCall("Track", Joined(texts));
}
