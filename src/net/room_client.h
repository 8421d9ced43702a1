#pragma once

#include <string>

#include "net/base_client_server_service_component.h"

/// The link to a table's room, which exchanges commands with JSON text. Base of the poker and
/// blackjack clients.
class RoomClient : public BaseClientServerServiceComponent {
 protected:
  /// Called for each command from this room. The payload is an object, empty if the command has
  /// none.
  virtual void OnCommand(const std::string& command, const Json& parameters, Json payload) = 0;
  /// Called when the payload of a command can't be read; the error is already logged.
  virtual void OnDamagedCommand(const std::string&) {}

  void OnExtensionResponse(std::string command, Json parameters) override;
  /// If the server has disconnected an idle player, only stops the pings: that isn't a network
  /// error, so the table needn't restart.
  void OnConnectionLostEvent(std::string reason) override;
  /// Closes the link for good on a pause. A player who returns gets a new one.
  void OnPause(bool paused) override;
};
