#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/manager.h"
#include "net/base_client_server_service_component.h"

/// The event hub of the blackjack table, which connects its popup, bars, connection meter and
/// controller. Each event is raised by the operation below it.
class BlackjackEventHandler : public Manager<BlackjackEventHandler> {
 public:
  using ConnectionState = BaseClientServerServiceComponent::ConnectionState;

  Event<std::string, int, int64_t> OnProcessBjAction;  // a UserDecision, the hand, the stake
  void ProcessBjAction(std::string action, int handId, int64_t betAmount) {
    OnProcessBjAction(std::move(action), handId, betAmount);
  }
  Event<> OnLeaveRoom;  // the player wants to leave
  void LeaveRoom() { OnLeaveRoom(); }
  Event<std::string> OnInfoPopupClosed;  // "play" or "close"
  void InfoPopupClosed(std::string action) { OnInfoPopupClosed(std::move(action)); }

  // The link to the room.
  Event<float> OnSfResponseTimeReport;  // the delay, from 0 (none) to 1
  void ReportSfResponseTime(float meter) { OnSfResponseTimeReport(meter); }
  Event<ConnectionState> OnSfStatusReport;
  void ReportSfStatusReport(ConnectionState state) { OnSfStatusReport(state); }
};
