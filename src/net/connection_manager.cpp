#include "net/connection_manager.h"

#include "core/debug_logger.h"
#include "engine/scene/class_table.h"
#include "net/time_manager.h"
#include "ui/loading/loading_overlay_component.h"

template class ClassTable<ConnectionManager>;

void ConnectionManager::Init() {
  Object& overlay = Instantiate("general/Loading Overlay", World::Current().root());
  loc_ = overlay.GetBelow<LoadingOverlayComponent>();
}

void ConnectionManager::StopLoadingTimeout() {
  if (loc_) loc_->SetIsActive(false);
}
void ConnectionManager::ResumeLoadingTimeout() {
  if (loc_) loc_->SetIsActive(true);
}
void ConnectionManager::EnableRestartScreen(const std::string& message) {
  DebugLogger::LogGameEvent("restart screen: " + message);
  if (loc_) loc_->EnableRestartScreen(message);
}
void ConnectionManager::EnableConnectionProblemPopup(const std::string& message) {
  DebugLogger::LogGameEvent("connection problem: " + message);
  if (loc_) loc_->EnableConnectionProblemPopup(message);
}
void ConnectionManager::DisableConnectionProblemPopup() {
  if (loc_) loc_->DisableConnectionProblemPopup();
}

void ConnectionManager::ResetTokenExpiringTime() {
  tokenExpireTime_ = TimeManager::Instance().Running();
}
double ConnectionManager::GetTokenExpireTime() const {
  return tokenIsSet ? (TimeManager::Instance().Running() - tokenExpireTime_) / 1000 : 0;
}
