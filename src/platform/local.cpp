#include "platform/local.h"

#include "engine/scene/class_table.h"

namespace {
std::string Joined(const std::vector<std::string>& texts) {
  return fmt::format("{}", fmt::join(texts, " "));
}
}  // namespace

Purchases& Purchases::Instance() { return OfWorld<LocalPurchases>(); }
CrashReports& CrashReports::Instance() { return OfWorld<LocalCrashReports>(); }
SupportDesk& SupportDesk::Instance() { return OfWorld<LocalSupportDesk>(); }
Push& Push::Instance() { return OfWorld<LocalPush>(); }
Facebook& Facebook::Instance() { return OfWorld<LocalFacebook>(); }
GamesServices& GamesServices::Instance() { return OfWorld<LocalGamesServices>(); }
KindleGames& KindleGames::Instance() { return OfWorld<LocalKindleGames>(); }
Steam& Steam::Instance() { return OfWorld<LocalSteam>(); }
WebPage& WebPage::Instance() { return OfWorld<LocalWebPage>(); }
EventAnalytics& EventAnalytics::Instance() { return OfWorld<LocalEventAnalytics>(); }
Attribution& Attribution::Instance() { return OfWorld<LocalAttribution>(); }
WebAnalytics& WebAnalytics::Instance() { return OfWorld<LocalWebAnalytics>(); }
AppAnalytics& AppAnalytics::Instance() { return OfWorld<LocalAppAnalytics>(); }

void LocalCrashReports::Start(const std::string&, size_t most, const std::string& version) {
  Heard("Start", version);
  most_ = most;
}
void LocalCrashReports::LeaveBreadcrumb(const std::string& text) {
  breadcrumbs.push_back(text);
  while (breadcrumbs.size() > most_) breadcrumbs.pop_front();
}
void LocalCrashReports::SetUser(const std::string& id, const std::string& name,
                                const std::string& email) {
  Heard("SetUser", id, name, email);
}

void LocalSupportDesk::Install(const std::string&, const std::string& domain,
                               const std::string& appId, const std::string& receiver,
                               const Json& settings) {
  Heard("Install", domain, appId, receiver, settings.Print());
  receiver_ = receiver;
}
void LocalSupportDesk::Take(std::string_view operation, const Json& about) {
  Heard(operation);
  facts = about;
}
void LocalSupportDesk::AskUnreadCount() {
  if (!failure.empty()) throw std::runtime_error(failure);
  AnswerLater([this] {
    CallFromOutside(receiver_, "didReceiveNotificationCount", std::to_string(unread));
  });
}

void LocalPush::Register() {
  Heard("Register");
  AnswerLater([this] {
    if (!failure.empty()) return OnFailed(failure);
    token_ = "local-" + hardwareId_;
    OnRegistered(token_);
  });
}

void LocalGamesServices::SignIn(bool silent, Done done) {
  Heard("SignIn", silent);
  AnswerLater([=, this] {
    signedIn_ = failure.empty();
    done(failure);
  });
}
void LocalGamesServices::LoadQuests(Reply<std::vector<Quest>> done) {
  AnswerLater([=, this] { done(failure.empty() ? quests : std::vector<Quest>{}); });
}
void LocalGamesServices::ClaimMilestone(const std::string& quest, const std::string& milestone,
                                        Done done) {
  Heard("ClaimMilestone", quest, milestone);
  AnswerLater([=, this] { done(failure); });
}

void LocalKindleGames::Start() {
  Heard("Start");
  AnswerLater([this] {
    ready_ = failure.empty();
    if (ready_) OnReady();
    else OnNotReady(failure);
  });
}
void LocalKindleGames::LoadAchievements(Reply<std::vector<Achievement>, std::string> done) {
  AnswerLater([=, this] { done(achievements, failure); });
}
void LocalKindleGames::SetProgress(const std::string& id, double percent, Reply<std::string> done) {
  Heard("SetProgress", id, percent);
  AnswerLater([=, this] { done(failure); });
}

void LocalWebPage::Call(const std::string& function, const std::vector<std::string>& texts) {
  Heard(function, Joined(texts));
}

void LocalEventAnalytics::Start(const Settings& wanted) {
  Heard("Start", wanted.version, wanted.userId);
  settings = wanted;
  if (!failure.empty()) throw std::runtime_error(failure);
}
void LocalEventAnalytics::Record(const std::string& event, const Json& parameters) {
  events.push_back({event, parameters, settings.clock ? settings.clock() : 0});
  if (events.size() > mostHeard) events.pop_front();
}
void LocalEventAnalytics::Engage(const std::string& point, const Json& parameters,
                                 Reply<Json> done) {
  Heard("Engage", point, parameters.Print());
  AnswerLater([=, this] { done(answer); });
}

void LocalAttribution::Start(const Settings& settings) {
  Heard("Start", settings.appId, settings.currency, settings.userId, settings.pushSender);
}
void LocalAttribution::LoadConversion(Reply<std::string> data, Reply<std::string> failed) {
  Heard("LoadConversion");
  AnswerLater([=, this] {
    if (!failure.empty()) failed(failure);
    else if (!conversion.empty()) data(conversion);
  });
}
void LocalAttribution::Track(const std::string& event, const Fields& values) {
  std::vector<std::string> texts{event};
  for (const auto& [name, value] : values) texts.push_back(name + "=" + value);
  Heard("Track", Joined(texts));
}
