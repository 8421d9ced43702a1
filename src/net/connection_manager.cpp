#include "net/connection_manager.h"

#include "core/debug_logger.h"
#include "engine/scene/class_table.h"
#include "net/time_manager.h"

template class ClassTable<ConnectionManager>;

void ConnectionManager::Init() { Instantiate("general/Loading Overlay", World::Current().root()); }

void ConnectionManager::EnableRestartScreen(const std::string& message) {
  DebugLogger::LogGameEvent("restart screen: " + message);
  OnRestartScreen(message);
}
void ConnectionManager::EnableConnectionProblemPopup(const std::string& message) {
  DebugLogger::LogGameEvent("connection problem: " + message);
  OnConnectionProblem(message);
}

void ConnectionManager::ResetTokenExpiringTime() {
  tokenExpireTime_ = TimeManager::Instance().Running();
}
double ConnectionManager::GetTokenExpireTime() const {
  return tokenIsSet ? (TimeManager::Instance().Running() - tokenExpireTime_) / 1000 : 0;
}
