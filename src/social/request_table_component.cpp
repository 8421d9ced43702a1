#include "social/request_table_component.h"

#include "analytics/analytics_handler.h"
#include "engine/scene/class_table.h"
#include "social/buddy_controller.h"

template class ClassTable<RequestTableComponent, Tap<&RequestTableComponent::RequestTablePressed>>;

void RequestTableComponent::RequestTablePressed() {
  AnalyticsHandler::Instance().DeltaPrivateGameActionEvent("sendRequestPrivateTableInvite");
  BuddyController::Instance().RequestGameInvite(friendId_);
  Close();
}
