#pragma once

#include <cstdint>
#include <string>

#include "engine/scene/manager.h"
#include "net/base_client_server_service_component.h"

/// The hub of the blackjack table: what its popup, bars and meter and its controller tell each
/// other. Each event is raised by the operation below it.
class BlackjackEventHandler : public Manager<BlackjackEventHandler> {
 public:
  using ConnectionState = BaseClientServerServiceComponent::ConnectionState;

  Event<std::string, int, int64_t> OnProcessBjAction;  // a UserDecision, the hand, the stake
  void ProcessBjAction(std::string action, int handId, int64_t betAmount) {
    OnProcessBjAction(std::move(action), handId, betAmount);
  }
  Event<> OnLeaveRoom;  // the player wants to go
  void LeaveRoom() { OnLeaveRoom(); }
  Event<std::string> OnInfoPopupClosed;  // "play" or "close"
  void InfoPopupClosed(std::string action) { OnInfoPopupClosed(std::move(action)); }

  // The link to the room.
  Event<float> OnSfResponseTimeReport;  // the lag meter, 0 to 1
  void ReportSfResponseTime(float meter) { OnSfResponseTimeReport(meter); }
  Event<ConnectionState> OnSfStatusReport;
  void ReportSfStatusReport(ConnectionState state) { OnSfStatusReport(state); }
};
