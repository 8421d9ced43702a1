#include "net/base_client_server_service_component.h"

#include <algorithm>
#include <cmath>

#include "core/debug_logger.h"
#include "core/q_config.h"
#include "engine/base/device_clock.h"
#include "engine/base/text.h"
#include "engine/data/settings.h"
#include "engine/scene/class_table.h"
#include "net/external_communicator.h"
#include "net/time_manager.h"

template class ClassTable<BaseClientServerServiceComponent>;

namespace {
constexpr double secondsBetweenPings = 4;  // seconds between a reply and the next ping
constexpr double secondsForFullMeter = 7;  // seconds of lag that fill the meter
constexpr double maxSecondsToJoin = 20;    // seconds from connecting to joining the room

void Report(const std::string& status, const std::string& error) {
  ExternalCommunicator::Instance().OnConnectionReport(status, "SMARTFOX", error, 0, "");
}
void LogLine(const std::string& message) { DebugLogger::LogError("SMARTFOX", message); }
}  // namespace

RealtimeLink& BaseClientServerServiceComponent::sfs() {
  if (!sfs_) sfs_ = RealtimeLink::Make();
  return *sfs_;
}

void BaseClientServerServiceComponent::init() {
  RemoveHandlers();
  using This = BaseClientServerServiceComponent;
  RealtimeLink& link = sfs();
  link.OnConnection.Add(this, &This::OnConnection);
  link.OnConnectionLost.Add(this, &This::OnConnectionLostEvent);
  link.OnLogin.Add(this, &This::OnLogin);
  link.OnLoginError.Add(this, &This::OnLoginError);
  link.OnRoomJoined.Add(this, &This::OnJoinRoom);
  link.OnExtensionResponse.Add(this, &This::OnExtensionResponse);
  link.OnRoomRemoved.Add(this, &This::OnRoomRemovedFunction);
  link.OnResume.Add(this, &This::OnConnectionResumeEvent);
  link.OnRetry.Add(this, &This::OnConnectionRetryEvent);
  Reachability::Instance().OnStatusChanged.Add(this, &This::NetStatusChanged);
  connect();
}

void BaseClientServerServiceComponent::RemoveHandlers() {
  using This = BaseClientServerServiceComponent;
  Reachability::Instance().OnStatusChanged.Remove(this, &This::NetStatusChanged);
  if (!sfs_) return;
  sfs_->OnConnection.Remove(this, &This::OnConnection);
  sfs_->OnConnectionLost.Remove(this, &This::OnConnectionLostEvent);
  sfs_->OnLogin.Remove(this, &This::OnLogin);
  sfs_->OnLoginError.Remove(this, &This::OnLoginError);
  sfs_->OnRoomJoined.Remove(this, &This::OnJoinRoom);
  sfs_->OnExtensionResponse.Remove(this, &This::OnExtensionResponse);
  sfs_->OnRoomRemoved.Remove(this, &This::OnRoomRemovedFunction);
  sfs_->OnResume.Remove(this, &This::OnConnectionResumeEvent);
  sfs_->OnRetry.Remove(this, &This::OnConnectionRetryEvent);
}

void BaseClientServerServiceComponent::connect() {
  if (sfs().IsConnected()) joinRoom();
  else if (!sfs().IsConnecting()) sfs().Connect(serverIp);
}

void BaseClientServerServiceComponent::OnConnection(bool success, std::string message) {
  if (!success) return Fail("ConnectionError", message);
  secondsLeftToJoin_ = roomId.empty() ? 0 : maxSecondsToJoin;
  silentSeconds_ = 0;  // left over from an earlier connection
  isPingPending_ = false;
  LoginToZone();
}
void BaseClientServerServiceComponent::LoginToZone() {
  sfs().Login(zone, Json::Object({{"userId", userId}, {"version", QConfig::Config().appVersion}}));
}
void BaseClientServerServiceComponent::OnLoginError(std::string message) {
  Fail("LoginError", message);
}
void BaseClientServerServiceComponent::Fail(const std::string& what, const std::string& why) {
  Report(what, why);
  LogLine("On" + what + " error:" + why);
  CloseLink();
  OnConnectionFailed();
}
void BaseClientServerServiceComponent::CloseLink() {
  secondsLeftToJoin_ = 0;
  hasReconnected_ = false;
  if (sfs_) sfs_->RemoveAllListeners();  // the link may be delivering its events right now
  sfs_ = {};
}

void BaseClientServerServiceComponent::joinRoom() {
  startTime_ = DeviceClock::Milliseconds();
  sfs().Request("joinRoom", Json::Object({{"roomId", roomId}}));
}
void BaseClientServerServiceComponent::OnJoinRoom(std::string) {
  secondsLeftToJoin_ = 0;
  SetSfsConnectionState(ConnectionState::ONLINE);
  sendCustomPingPong();
}
std::string BaseClientServerServiceComponent::getRoom() const {
  return sfs_ && sfs_->IsInRoom(roomId) ? roomId : "";
}

void BaseClientServerServiceComponent::sendRequest(const std::string& command, Json parameters,
                                                   const std::string& room) {
  static const Json signs = ReadSettings("protocol")["roomSigns"];
  parameters.Add("userId", userId);
  for (const auto& [name, sign] : signs.members()) parameters.Add(name, sign);
  if (sfs_) sfs_->Request(command, std::move(parameters), room);
}

void BaseClientServerServiceComponent::SetSfsConnectionState(ConnectionState state) {
  if (std::exchange(state_, state) != state) OnSfConnectionStateReport(state);
}

void BaseClientServerServiceComponent::sendCustomPingPong() {
  if (!sfs_) return sinceReply_.reset();
  if (!sfs_->IsConnected()) return;
  InvokePublicPing();
  DebugLogger::LeaveBreadcrumb("Send Custom Pingpong");
  responseTime_ = 0;
  isPingPending_ = true;
  sfs_->Request("updatePingPongRequest",
                Json::Object({{"clientTime", DeviceClock::Milliseconds()}}), getRoom());
}

void BaseClientServerServiceComponent::OnExtensionResponse(std::string command, Json parameters) {
  silentSeconds_ = 0;
  DebugLogger::LeaveBreadcrumb("cmd response:" + command);
  if (command != "pingPongResponds") return;

  const Json asked = parameters["clientTime"], answered = parameters["serverTime"];
  if (asked.IsNumber() && answered.IsNumber())
    TimeManager::Instance().SetSfServerTime(DeviceClock::Milliseconds() - asked.As<double>() +
                                            answered.As<double>());
  if (parameters.Get<bool>("tokenUpdated")) OnTokenUpdated();
  connectionMeter_ = float(std::min(std::floor(responseTime_) / secondsForFullMeter, 1.0));
  OnSfResponseTime(connectionMeter_);
  responseTime_ = 0;
  isPingPending_ = false;
  if (state_ == ConnectionState::KILLED) sinceReply_.reset();
  else sinceReply_ = 0;
}

void BaseClientServerServiceComponent::OnFixedStep() {
  if (const Shared<RealtimeLink> link = sfs_) link->Deliver();  // a handler may drop sfs_
}

void BaseClientServerServiceComponent::OnFrame() {
  if (state_ == ConnectionState::KILLED) return;
  const double seconds = World::Current().unscaledFrameTime();
  if (secondsLeftToJoin_ > 0 && (secondsLeftToJoin_ -= seconds) <= 0)
    return Fail("LoginError", "the room was not joined in time");
  if (sinceReply_ && (*sinceReply_ += seconds) >= secondsBetweenPings && !isPingPending_)
    sendCustomPingPong();
  if (isPingPending_) {
    responseTime_ += seconds;
    silentSeconds_ += seconds;
    if (silentSeconds_ > disconnectAfterSeconds_ && state_ != ConnectionState::DISCONNECTED)
      Disconnect();
  }
  if (state_ == ConnectionState::DISCONNECTED && !isWaitingForNetwork_) VerifyNetwork();
}

/// Called when the server was silent for too long.
void BaseClientServerServiceComponent::Disconnect() {
  Report("ConnectionStateDisconnected", NumberText(silentSeconds_));
  LogLine("ConnectionStateDisconnected:" + NumberText(silentSeconds_));
  if (servertype_ == ServerType::SOCIAL)
    DebugLogger::NotifyBugsnag(
        "sfsConnectionState = ConnectionStateDisconnected pingPongBussy:True");
  SetSfsConnectionState(ConnectionState::DISCONNECTED);
}

void BaseClientServerServiceComponent::VerifyNetwork() {
  ExternalCommunicator& rest = ExternalCommunicator::Instance();
  rest.CheckTokenExpired();
  if (rest.IsTokenExpired()) return;
  DebugLogger::LeaveBreadcrumb("waitingForNetworkStatusToResolve = true - forceReverification");
  isWaitingForNetwork_ = true;
  Reachability::Instance().VerifyNow();
}
void BaseClientServerServiceComponent::NetStatusChanged(NetworkStatus status) {
  if (status != NetworkStatus::NetVerified || !isWaitingForNetwork_) return;
  LogLine("RestartPokerGame");
  isWaitingForNetwork_ = false;
  OnRestartGame();
}

void BaseClientServerServiceComponent::OnConnectionLostEvent(std::string reason) {
  // While the room is being joined, reconnects only once. Otherwise a table would rejoin without
  // end while something closes all its connections at once.
  const bool isJoining = secondsLeftToJoin_ > 0;
  if (isJoining && std::exchange(hasReconnected_, true)) return Fail("ConnectionLost", reason);
  Report("ConnectionLost", reason);
  LogLine("OnConnectionLostEvent error:" + reason);
  if (isJoining) return connect();
  if (state_ != ConnectionState::KILLED) SetSfsConnectionState(ConnectionState::DISCONNECTED);
  sinceReply_.reset();
}
void BaseClientServerServiceComponent::OnConnectionRetryEvent() {
  Report("ConnectionRetry", "");
  LogLine("OnConnectionRetryEvent");
  OnConnectionRetry();
}
void BaseClientServerServiceComponent::OnConnectionResumeEvent(std::string reason) {
  Report("ConnectionResume", "");
  LogLine("OnConnectionResumeEvent reason:" + reason);
  responseTime_ = silentSeconds_ = 0;
  isPingPending_ = false;
  OnConnectionResume();
}
void BaseClientServerServiceComponent::OnRoomRemovedFunction(std::string room) {
  if (room == roomId) OmRoomRemoved();
}

void BaseClientServerServiceComponent::StopPings() {
  isPingPending_ = false;
  sinceReply_.reset();
}
void BaseClientServerServiceComponent::ForceKilled() {
  SetSfsConnectionState(ConnectionState::KILLED);
  StopPings();
  RemoveHandlers();
  CloseLink();
}
void BaseClientServerServiceComponent::KillConnection() {
  if (sfs_) sfs_->Disconnect();
}
void BaseClientServerServiceComponent::DestroySelf() {
  sinceReply_.reset();
  RemoveHandlers();
  object().Destroy();
}
void BaseClientServerServiceComponent::OnDestroy() { CloseLink(); }
